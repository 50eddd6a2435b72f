#include "app/games/dozuz_avivu/HelpingHand.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(HelpingHand)

void HelpingHand::Show(Ref<Object> thing, const std::vector<Vector2>& way, int times) {
    Hide();
    hand->SetActive(true);
    hand->localScale = {1, 1, 1}; // it may have been hidden mid-press
    const auto stay = [this, thing](double seconds) {
        const auto follow = [this, thing](float) {
            if (thing) hand->SetPosition(thing->Position());
        };
        return Tweens::Between(0.f, 1, follow, seconds);
    };
    const auto press = [this](float size) { return ObjectTweens::Scale(hand, {size, size, 1}, 0.2); };
    const Ease ease = way.size() > 1 ? Ease::Linear : Ease::InOutSine; // doesn't slow down at each point
    Sequence steps;
    for (; times > 0; --times) {
        steps.Then(stay(0.5)).Then(stay(0.2)).With(press(0.85f));
        for (Vector2 place : way)
            steps.Then(ObjectTweens::Position(hand, place, 1.2 / double(way.size())).SetEase(ease));
        steps.Then(press(1)).Wait(0.4);
    }
    movement = steps.Call([this] { Hide(); }).SetOwner(*this);
}

void HelpingHand::Hide() {
    movement.Stop();
    hand->SetActive(false);
}
