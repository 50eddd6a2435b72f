#include "app/map_pages/TabsAnimationView.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

static constexpr double HideDuration = 0.2, ShowDuration = 0.25; // in seconds
static constexpr float HiddenOffsetX = 150;
static constexpr double BackgroundFadeDuration = 250; // in milliseconds
static constexpr const char *HiddenBackgroundClass = "map-tab--inner--hidden-bg",
                            *FadeInTransitionClass = "map-tab--inner--fade-in";

void TabsAnimationView::SetVisualElements() {
    tabs = TopElement->Q("Tabs");
    inner = tabs->Q({}, "map-tab--inner");
    tabs->Style().translate = Vector2{HiddenOffsetX, 0};
}

void TabsAnimationView::RegisterButtonCallbacks() {
    MapTabEvents::HideTabs.Add(*this, [this](bool animate) { SlideTo(/*hidden*/ true, animate); });
    MapTabEvents::ShowTabs.Add(*this, [this](bool animate) { SlideTo(/*hidden*/ false, animate); });
    MapTabEvents::HideTabBackground.Add(*this, [this] { inner->AddClass(HiddenBackgroundClass); });
    MapTabEvents::FadeTabBackgroundIn.Add(*this, [this] { FadeBackgroundIn(); });
    // A function instead of an event, since its callers wait until the tabs are hidden. They may call it even
    // after this view is gone.
    MapTabEvents::HideTabsAsync = [view = Ref<TabsAnimationView>(this)](bool animate,
                                                                        CancellationToken token) {
        return HideTabs(view, animate, token);
    };
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        KeepClearOfNotch();
        if (event.box.width > 0) MapTabEvents::TabSizeChanged(event.box.width);
    });
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { KeepClearOfNotch(); });
}

void TabsAnimationView::SlideTo(bool hidden, bool animate) {
    if (isHidden == hidden) return;
    isHidden = hidden;
    const float offsetX = hidden ? HiddenOffsetX : 0;
    const double duration = hidden ? HideDuration : ShowDuration;
    slide.Stop();
    slide = UIElementTweenExtensions::TweenTranslate(tabs, {offsetX, 0}, animate ? duration : 0)
                .SetEase(hidden ? Ease::InQuart : Ease::OutQuart);
}

Task<> TabsAnimationView::HideTabs(Ref<TabsAnimationView> view, bool animate, CancellationToken token) {
    if (token.IsCancelled()) throw Cancelled();
    if (!view) co_return;
    view->SlideTo(/*hidden*/ true, animate);
    co_await view->slide.Ended(token);
}

void TabsAnimationView::FadeBackgroundIn() {
    inner->AddClass(FadeInTransitionClass);
    inner->RemoveClass(HiddenBackgroundClass);
    fadingIn.Cancel();
    fadingIn =
        inner->Schedule(*this, [this] { inner->RemoveClass(FadeInTransitionClass); }, BackgroundFadeDuration);
}

void TabsAnimationView::KeepClearOfNotch() {
    if (auto panel = TopElement->GetPanel())
        inner->Style().paddingRight = std::max(panel->SafeAreaInsets().right, 8.f);
}
