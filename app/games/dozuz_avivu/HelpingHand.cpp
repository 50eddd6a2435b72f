#include "app/games/dozuz_avivu/HelpingHand.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(HelpingHand)

void HelpingHand::Show(Ref<Object> target, const std::vector<Vector2>& path, int times) {
    Hide();
    hand->SetActive(true);
    hand->localScale = {1, 1, 1}; // the hand may have been hidden while it was pressing

    constexpr float pressed = 0.85f, released = 1;
    // On a path with several points, easing would slow the hand down at each point.
    const Ease ease = path.size() > 1 ? Ease::Linear : Ease::InOutSine;
    const double secondsPerPoint = 1.2 / double(path.size());
    Sequence steps;
    for (int i = 0; i < times; ++i) {
        steps.Then(StayOn(target, 0.5));
        steps.Then(StayOn(target, 0.2)).With(ScaleHand(pressed));
        for (Vector2 point : path)
            steps.Then(ObjectTweens::Position(hand, point, secondsPerPoint).SetEase(ease));
        steps.Then(ScaleHand(released)).Wait(0.4);
    }
    movement = steps.Call([this] { Hide(); }).SetOwner(*this);
}

Tween HelpingHand::StayOn(Ref<Object> target, double seconds) {
    const auto follow = [this, target](float) {
        if (target) hand->SetPosition(target->Position());
    };
    return Tweens::Between(0.f, 1, follow, seconds);
}

Tween HelpingHand::ScaleHand(float scale) { return ObjectTweens::Scale(hand, {scale, scale, 1}, 0.2); }

void HelpingHand::Hide() {
    movement.Stop();
    hand->SetActive(false);
}
