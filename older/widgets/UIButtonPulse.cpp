#include "older/widgets/UIButtonPulse.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(UIButtonPulse)

void UIButtonPulse::Fields(Archive& archive) { EACH_FIELD(archive, maxScaleFactor, pulseIterations); }

void UIButtonPulse::Enabled() {
    hasPulsed = false;
    Start(WatchButton());
}

Routine UIButtonPulse::WatchButton() {
    auto button = GetObject()->Get<CanvasButton>();
    if (!button) co_return;
    bool wasInteractable = button->interactable;
    while (!hasPulsed) {
        co_await Seconds(CheckSeconds);
        const bool hasBecomeInteractable = !wasInteractable && button->interactable;
        if (hasBecomeInteractable && !hasPulsed) Pulse(pulseIterations, AutomaticPulseTime);
        wasInteractable = button->interactable;
    }
}

void UIButtonPulse::Pulse(int iterations, float pulseTime) {
    hasPulsed = true;
    CancelPulse();
    pulseTween = ObjectTweens::Scale(GetObject(), {maxScaleFactor, maxScaleFactor, maxScaleFactor}, pulseTime)
                     .SetLoops(iterations < 1 ? Tween::Endless : iterations * 2, Tween::Loop::BackAndForth);
}

void UIButtonPulse::CancelPulse() {
    if (!IsTweening()) return;
    pulseTween.Stop();
    GetObject()->localScale = {1, 1, 1};
}
