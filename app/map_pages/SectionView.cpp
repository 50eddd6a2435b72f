#include "app/map_pages/SectionView.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/Panel.h"

using Motion = UIElementTweenExtensions;

static constexpr float PhoneMinimumLeftPadding = 8, TabletMinimumLeftPadding = 24; // in points

void SectionView::RegisterButtonCallbacks() {
    MapTabEvents::TabPressed.Add(*this, [this](MapTab pressed) {
        if (pressed != tab) return Hide();
        Show();
        BounceView();
    });
    MapTabEvents::TabSizeChanged.Add(*this, [this](float tabWidth) { FollowEdges(tabWidth); });
    if (tab != MapTab::Games) // of which there are few
        Shelf()->Once<GeometryChanged>(*this, [this](GeometryChanged&) { ScrollToNewest(); });
}

void SectionView::BeginAt(const Ref<Element>& cell) {
    Shelf()->Once<GeometryChanged>(*this, [this, cell](GeometryChanged&) { ScrollTo(cell); });
}

void SectionView::BounceView() {
    auto shelf = TopElement->Q("BackgroundRepeat");
    bounce.Stop();
    shelf->Style().translate = Vector2{0, 60};
    bounce = Sequence()
                 .Then(Motion::TweenTranslate(shelf, {0, -6}, 0.26).SetEase(Ease::OutCubic))
                 .Then(Motion::TweenTranslate(shelf, {0, 0}, 0.46).SetEase(Ease::OutQuart));
}

// The shelf runs on below the tabs and a notch, but its ends can be pulled out from there.
void SectionView::FollowEdges(float tabWidth) {
    const float least =
        DeviceOrientationUtility::IsTablet() ? TabletMinimumLeftPadding : PhoneMinimumLeftPadding;
    Shelf()->Style().paddingLeft = std::max(least, TopElement->GetPanel()->UnsafeEdges().left);
    Shelf()->Style().paddingRight = tabWidth;
}

// What the last lesson has brought stands in the middle, and what comes next beside it.
void SectionView::ScrollToNewest() {
    Ref<Element> newest;
    for (auto& cell : Shelf()->Children()) {
        if (cell->HasClass("cell--locked")) break;
        newest = cell;
    }
    if (newest) ScrollTo(newest);
}

void SectionView::ScrollTo(const Ref<Element>& cell) {
    auto scroll = TopElement->Q<ScrollView>();
    scroll->SetOffset({cell->Box().Center().x - scroll->Box().width / 2, 0});
}
