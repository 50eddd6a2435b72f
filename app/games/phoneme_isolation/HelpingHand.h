// HelpingHand: shows how something is dragged to its place.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class HelpingHand : public Script {
public:
    void Show(Ref<Object> thing, Vector2 place); // once; the thing may move until the hand takes it
    void Hide();

    void Fields(Archive& archive) override { EACH_FIELD(archive, hand, carried); }

private:
    void Take(bool on);

    Ref<Object> hand;
    Ref<Object> carried; // what is seen in the hand on its way, if anything
    Tween movement;
};
