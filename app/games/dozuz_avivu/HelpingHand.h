// HelpingHand: shows how to drag something along a path.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class HelpingHand : public Script {
public:
    // The object may still move until the hand grabs it.
    void Show(Ref<Object> target, const std::vector<Vector2>& path, int times = 1);
    void Hide();

    void Fields(Archive& archive) override { EACH_FIELD(archive, hand); }

private:
    Tween StayOn(Ref<Object> target, double seconds);
    Tween Press(float scale);

    Ref<Object> hand;
    Tween movement;
};
