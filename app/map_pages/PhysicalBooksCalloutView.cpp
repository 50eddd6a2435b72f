#include "app/map_pages/PhysicalBooksCalloutView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

using Motion = UIElementTweenExtensions;

static constexpr double AnimationDuration = 0.45;

void PhysicalBooksCalloutView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ShowMeButton")->Clicked.Add(*this, [] {
        MapTabEvents::PhysicalBooksCalloutShowMeTapped();
    });
    TopElement->Q<Button>("MaybeLaterButton")->Clicked.Add(*this, [] {
        MapTabEvents::PhysicalBooksCalloutDismissed();
    });
}

float PhysicalBooksCalloutView::Offset() const {
    const float height = TopElement->Box().height;
    return height > 0 ? height * 1.5f : 200;
}

void PhysicalBooksCalloutView::AnimateIn() {
    animation.Stop();
    Show();
    TopElement->Style().translate = Vector2{0, Offset()};
    animation = Motion::TweenTranslate(TopElement, {}, AnimationDuration).SetEase(Ease::OutBack);
}

void PhysicalBooksCalloutView::AnimateOut() {
    animation.Stop();
    animation = Motion::TweenTranslate(TopElement, {0, Offset()}, AnimationDuration / 2)
                    .SetEase(Ease::InCubic)
                    .OnComplete([this] { Hide(); });
}
