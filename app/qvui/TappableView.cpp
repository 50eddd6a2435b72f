#include "app/qvui/TappableView.h"

#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panels.h"

static constexpr double PressDuration = 0.1, ReleaseDuration = 0.3;

TappableView::TappableView(Held<Element> topElement, bool hideOnAwake, float scale, float translate)
    : UIView(std::move(topElement), hideOnAwake), pressedScale(scale), pressedTranslate(translate) {}

void TappableView::RegisterButtonCallbacks() {
    TopElement->On<PointerDown>(*this, [this](PointerDown& event) { Press(event); });
    TopElement->On<PointerUp>(*this, [this](PointerUp& event) { Lift(event); });
    TopElement->On<PointerLeave>(*this, [this](PointerLeave&) {
        if (finger) AnimatePress(0, ReleaseDuration, Ease::OutBack); // the finger may still come back
    });
    // Every press ends here: when Lift releases the finger, when something else captures it, and when the
    // card disappears under it. Phase::Target leaves out what happens to elements on the card.
    TopElement->On<CaptureLost>(
        *this,
        [this](CaptureLost& event) {
            if (finger != event.pointer) return;
            finger.reset();
            AnimatePress(0, ReleaseDuration, Ease::OutBack);
        },
        Phase::Target);
}

void TappableView::Press(const PointerDown& event) {
    // Takes one finger at a time, and none that an element on the card has captured.
    if (finger || TopElement->GetPanel()->Holder(event.pointer)) return;
    finger = event.pointer;
    TopElement->CapturePointer(event.pointer);
    AnimatePress(1, PressDuration, Ease::OutQuad);
}

void TappableView::Lift(const PointerUp& event) {
    if (finger != event.pointer) return;
    TopElement->ReleasePointer(event.pointer);
    auto panel = TopElement->GetPanel();
    // Meanwhile, another finger may have opened a page on top of the card.
    auto under = panel ? Panels::ElementAt(panel->ToScreen(event.position)) : nullptr;
    if (under && under->IsInside(TopElement)) OnTapped(event);
}

void TappableView::AnimatePress(float newProgress, double seconds, Ease ease) {
    movement.Stop();
    movement = Tweens::To([this] { return progress; },
                          [this, target = AnimationTarget()](float value) {
                              progress = value;
                              target->Style().scale = LerpUnclamped(1.f, pressedScale, value);
                              target->Style().translate = Vector2{0, pressedTranslate * value};
                          },
                          newProgress, seconds)
                   .SetEase(ease)
                   .SetOwner(*this);
}
