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
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { ScrollToNewestIfHeightChanges(); });
}

void SectionView::BounceView() {
    auto shelf = TopElement->Q("BackgroundRepeat");
    bounce.Stop();
    shelf->Style().translate = Vector2{0, 60};
    bounce = Sequence()
                 .Then(Motion::TweenTranslate(shelf, {0, -6}, 0.26).SetEase(Ease::OutCubic))
                 .Then(Motion::TweenTranslate(shelf, {0, 0}, 0.46).SetEase(Ease::OutQuart));
}

// The shelf extends under the tabs and any notch, but its ends can be scrolled clear of them.
void SectionView::SetPaddings(float tabWidth) {
    const float minLeftPadding =
        DeviceOrientationUtility::IsTablet() ? TabletMinimumLeftPadding : PhoneMinimumLeftPadding;
    Shelf()->Style().paddingLeft = std::max(minLeftPadding, TopElement->GetPanel()->SafeAreaInsets().left);
    Shelf()->Style().paddingRight = tabWidth;
}

// Moves the most recently unlocked item to the middle, beside the next one.
void SectionView::ScrollToNewest() {
    const auto cells = Shelf()->Children();
    const auto next = std::ranges::find_if(cells, [](auto& cell) { return cell->HasClass("cell--locked"); });
    if (next == cells.end()) return; // once everything is unlocked, the shelf stays where it is
    const auto& newest = next == cells.begin() ? *next : *std::prev(next);
    const auto scroll = TopElement->Q<ScrollView>();
    scroll->SetOffset({newest->Box().Center().x - scroll->Box().width / 2, 0});
}

// Call this when the screen has changed. If the shelf gets a new height, such as on an unfolded phone, its
// items form other rows, and the newest one has to be brought back to the middle.
void SectionView::ScrollToNewestIfHeightChanges() {
    const float previousHeight = Shelf()->Box().height;
    // Waits for the shelf's next layout. If a book hides the shelf, that's after the book has closed.
    Shelf()->Once<GeometryChanged>(*this, [this, previousHeight](GeometryChanged& event) {
        if (event.box.height == previousHeight) return;
        Shelf()->Schedule(*this, [this] { ScrollToNewest(); }); // after SetPaddings has run
    });
}
