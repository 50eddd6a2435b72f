// HelpingHand: shows how something is dragged along its way.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class HelpingHand : public Script {
public:
    // So many times. The thing may move until the hand takes it.
    void Show(Ref<Object> thing, const std::vector<Vector2>& way, int times = 1);
    void Hide();

    void Fields(Archive& archive) override { EACH_FIELD(archive, hand); }

private:
    Ref<Object> hand;
    Tween movement;
};
