// WordBuildHand: shows how a letter comes into the word.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class WordBuildHand : public Script {
public:
    void Show(Vector2 letter, Vector2 slot); // once
    void Hide();

    void Fields(Archive& archive) override { EACH_FIELD(archive, hand); }

private:
    Ref<Object> hand;
    Tween movement;
};
