// WordBuildSlotShadow: the shadow below a slot, which fades as the slot rises.
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

class WordBuildSlotShadow : public Script {
public:
    void Initialize(Ref<Object> slot) { trackedSlot = slot; }
    using Script::Initialize;

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Frame() override;

    Ref<SpriteRenderer> shadowSprite;
    // The shadow starts to fade when the slot reaches the first height, and is gone at the second.
    float fadeRangeMin = 0, fadeRangeMax = 8;
    Ref<Object> trackedSlot;
    float baseAlpha = 1;
};
