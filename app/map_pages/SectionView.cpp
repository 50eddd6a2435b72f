#include "app/map_pages/SectionView.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

using Motion = UIElementTweenExtensions;

static constexpr float PhoneMinimumLeftPadding = 8, TabletMinimumLeftPadding = 24; // in points

void SectionView::RegisterButtonCallbacks() {
    MapTabEvents::TabPressed.Add(*this, [this](MapTab pressed) {
        SetShown(pressed == tab);
        if (pressed != tab) return;
        BounceView();
        Shelf()->Schedule(*this, [this] { ScrollToNewest(); });
    });
    MapTabEvents::TabSizeChanged.Add(*this, [this](float tabWidth) { SetPaddings(tabWidth); });
    // An unfolded phone has more rows, and other things in its middle. One that is only turned round hasn't.
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { oldHeight = Shelf()->Box().height; });
    Shelf()->On<GeometryChanged>(*this, [this](GeometryChanged& event) { // once no book lies over it
        const auto before = std::exchange(oldHeight, std::nullopt);
        if (!before || *before == event.box.height) return;
        Shelf()->Schedule(*this, [this] { ScrollToNewest(); }); // with the paddings of the new shape
    });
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
void SectionView::SetPaddings(float tabWidth) {
    const float least =
        DeviceOrientationUtility::IsTablet() ? TabletMinimumLeftPadding : PhoneMinimumLeftPadding;
    Shelf()->Style().paddingLeft = std::max(least, TopElement->GetPanel()->UnsafeEdges().left);
    Shelf()->Style().paddingRight = tabWidth;
}

// What the last lesson has brought stands in the middle, and beside it what comes next.
void SectionView::ScrollToNewest() {
    const auto cells = Shelf()->Children();
    const auto next = std::ranges::find_if(cells, [](auto& cell) { return cell->HasClass("cell--locked"); });
    if (next == cells.end()) return;
    const auto& newest = next == cells.begin() ? *next : *std::prev(next);
    const auto scroll = TopElement->Q<ScrollView>();
    scroll->SetOffset({newest->Box().Center().x - scroll->Box().width / 2, 0});
}
