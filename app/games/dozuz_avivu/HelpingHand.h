// HelpingHand: shows how to drag something along a path.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class HelpingHand : public Script {
public:
    // The hand follows the target, which may still be moving, until it sets off along the path.
    void Show(Ref<Object> target, const std::vector<Vector2>& path, int times = 1);
    void Hide();

    void Fields(Archive& archive) override { EACH_FIELD(archive, hand); }

private:
    Tween StayOn(Ref<Object> target, double seconds);
    Tween ScaleHand(float scale);

    Ref<Object> hand;
    Tween movement;
};
