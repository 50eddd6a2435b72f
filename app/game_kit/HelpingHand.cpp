#include "app/games/word_building/WordBuildHand.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(WordBuildHand)

void WordBuildHand::Show(Vector2 letter, Vector2 slot) {
    Hide();
    hand->SetActive(true);
    hand->SetPosition(letter);
    hand->localScale = {1, 1, 1}; // it may have been hidden while it pressed
    const auto press = [this](float size) { return ObjectTweens::Scale(hand, {size, size, 1}, 0.2); };
    movement = Sequence()
                   .Wait(0.4)
                   .Then(press(0.85f))
                   .Then(ObjectTweens::Position(hand, slot, 1.2).SetEase(Ease::InOutSine))
                   .Then(press(1))
                   .Wait(0.4)
                   .Call([this] { Hide(); })
                   .SetOwner(*this);
}

void WordBuildHand::Hide() {
    movement.Stop();
    hand->SetActive(false);
}
