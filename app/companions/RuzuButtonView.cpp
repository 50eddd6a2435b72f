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
    HideInstant();
    TopElement->Q<Button>("RuzuButton")->Clicked.Add(*this, [this] {
        if (!isVisible || Clock::UnscaledTime() < clicksIgnoredUntil) return; // a second tap as she leaves
        RuzuCharacterEvents::RuzuButtonClicked();
        RuzuCharacterEvents::ClosingIntroduction();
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
    if (!isVisible) Hide(); // she may be on her way back up
}
