#include "app/games/phoneme_isolation/HelpingHand.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(HelpingHand)

void HelpingHand::Show(Ref<Object> thing, Vector2 place) {
    Hide();
    hand->SetActive(true);
    hand->localScale = {1, 1, 1}; // it may have been hidden while it pressed
    const auto stayWithIt = [this, thing](float) {
        if (thing) hand->SetPosition(thing->Position());
    };
    const auto press = [this](float size) { return ObjectTweens::Scale(hand, {size, size, 1}, 0.2); };
    movement = Sequence()
                   .Then(Tweens::Between(0.f, 1, stayWithIt, 0.7))
                   .At(0.5, press(0.85f))
                   .Call([this] { Take(true); })
                   .Then(ObjectTweens::Position(hand, place, 1.2).SetEase(Ease::InOutSine))
                   .Call([this] { Take(false); })
                   .Then(press(1))
                   .Wait(0.4)
                   .Call([this] { Hide(); })
                   .SetOwner(*this);
}

void HelpingHand::Hide() {
    movement.Stop();
    Take(false);
    hand->SetActive(false);
}

void HelpingHand::Take(bool on) {
    if (carried) carried->SetActive(on);
}
