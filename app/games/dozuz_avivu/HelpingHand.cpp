#include "app/games/dozuz_avivu/HelpingHand.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(HelpingHand)

void HelpingHand::Show(Ref<Object> target, const std::vector<Vector2>& path, int times) {
    Hide();
    hand->SetActive(true);
    hand->localScale = {1, 1, 1}; // it may have been hidden mid-press

    const Ease ease = path.size() > 1 ? Ease::Linear : Ease::InOutSine; // doesn't slow down at each point
    const double secondsPerPoint = 1.2 / double(path.size());
    Sequence steps;
    for (int i = 0; i < times; ++i) {
        steps.Then(StayOn(target, 0.5));
        steps.Then(StayOn(target, 0.2)).With(Press(0.85f));
        for (Vector2 point : path)
            steps.Then(ObjectTweens::Position(hand, point, secondsPerPoint).SetEase(ease));
        steps.Then(Press(1)).Wait(0.4);
    }
    movement = steps.Call([this] { Hide(); }).SetOwner(*this);
}

Tween HelpingHand::StayOn(Ref<Object> target, double seconds) {
    const auto follow = [this, target](float) {
        if (target) hand->SetPosition(target->Position());
    };
    return Tweens::Between(0.f, 1, follow, seconds);
}

Tween HelpingHand::Press(float scale) { return ObjectTweens::Scale(hand, {scale, scale, 1}, 0.2); }

void HelpingHand::Hide() {
    movement.Stop();
    hand->SetActive(false);
}
