// LavaBubble: rises, waits and pops, either by itself or when tapped.
#pragma once

#include "app/games/word_building/ITappable.h"
#include "app/games/word_building/LavaSpawner.h"
#include "app/media/SoundChoice.h"
#include "engine/motion/Figure.h"
#include "engine/physics/Collider.h"

class LavaBubble : public LavaThing, public ITappable {
public:
    Routine ShowAt(Vector3 worldPosition, float lifetime) override;
    void TriggerPop();
    void HandleTap(Vector2) override { TriggerPop(); }

    void Fields(Archive& archive) override;

private:
    static constexpr double PopAnimationDuration = 1;

    void Enabled() override;

    Ref<Figure> figure;
    bool isLava = true; // otherwise water
    SoundChoice popSfx;
    Ref<SoundSource> sfxSource;
    Ref<Collider> collider;
    bool isPopping = false;
};
