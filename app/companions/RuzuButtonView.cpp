#include "app/companions/RuzuButtonView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "engine/base/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

using Motion = UIElementTweenExtensions;

static constexpr Vector2 HiddenPosition{0, 180}, VisiblePosition{0, -2}; // in points
static constexpr double AnimationDuration = 0.2, RevealDuration = 0.5;   // in seconds
static constexpr double RevealOvershoot = 1.2;

void RuzuButtonView::RegisterButtonCallbacks() {
    HideInstant(); // RuzuCharacterManager decides when Ruzu appears
    TopElement->Q<Button>("RuzuButton")->Clicked.Add(*this, [this] {
        // Ruzu may still be appearing, or already leaving after a first tap.
        if (!isVisible || Clock::UnscaledTime() < clicksIgnoredUntil) return;
        RuzuCharacterEvents::RuzuButtonClicked();
        RuzuCharacterEvents::ClosingIntroduction(); // in case Ruzu was introducing herself
    });
}

void RuzuButtonView::IgnoreClicksFor(double seconds) {
    clicksIgnoredUntil = std::max(clicksIgnoredUntil, Clock::UnscaledTime() + seconds);
}

void RuzuButtonView::SetPosition(Vector2 position) {
    movement.Stop();
    TopElement->Style().translate = position;
}

void RuzuButtonView::ShowInstant() {
    isVisible = true;
    SetPosition(VisiblePosition);
    Show();
}

void RuzuButtonView::HideInstant() {
    isVisible = false;
    SetPosition(HiddenPosition);
    Hide();
}

Task<> RuzuButtonView::RevealButtonAsync() {
    HideInstant();
    isVisible = true;
    Show();
    movement = Motion::TweenTranslate(Top(), VisiblePosition, RevealDuration)
                   .SetEase(Ease(Ease::OutBack, RevealOvershoot));
    co_await movement.Ended();
}

Task<> RuzuButtonView::HideAsync() {
    isVisible = false;
    movement.Stop();
    movement = Motion::TweenTranslate(Top(), HiddenPosition, AnimationDuration);
    co_await movement.Ended();
    const bool isComingBack = isVisible; // another call may have ended the movement
    if (!isComingBack) Hide();
}
