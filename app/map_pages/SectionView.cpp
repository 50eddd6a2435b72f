#include "app/map_pages/SectionView.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ElementExtensions.h"
#include "app/user/PlaceOnMap.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

#include <algorithm>
#include <cmath>

using Motion = UIElementTweenExtensions;

static constexpr float PhoneMinimumLeftPadding = 8, TabletMinimumLeftPadding = 24; // in points
// The least width of a thing, and how much of the last one shows.
static constexpr float CellWidth = 214, LeastPart = 0.3f, MostPart = 0.7f;

SectionView::SectionView(Held<Element> topElement, MapTab ofTab)
    : UIView(std::move(topElement), true), tab(ofTab) {
    if (PlaceOnMap::Now().tab == tab) leftAt = PlaceOnMap::Now().shelfOffset;
}

void SectionView::RegisterButtonCallbacks() {
    MapTabEvents::TabPressed.Add(*this, [this](MapTab pressed) {
        if (pressed != tab) return Hide();
        Show();
        if (!placedFor) BeginAnew();
        BounceView();
    });
    MapTabEvents::TabSizeChanged.Add(*this, [this](float tabWidth) { FollowEdges(tabWidth); });
    Screen::Changed.Add(*this, [this] { RememberPlace(); });
    for (Ref<Element> moved : {Shelf(), Ref<Element>(Scroll())})
        moved->On<GeometryChanged>(*this, [this](GeometryChanged&) { KeepPlace(); });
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
    const float left = std::max(least, TopElement->GetPanel()->UnsafeEdges().left);
    Shelf()->Style().paddingLeft = left;
    Shelf()->Style().paddingRight = tabWidth;
    SpreadCells(TopElement->GetPanel()->Size().x - left - tabWidth);
}

// Where the last thing would be seen as a whole, or hardly at all, nobody would know that there is more. Then
// all stand further apart.
void SectionView::SpreadCells(float room) {
    const float shown = room / CellWidth, whole = std::floor(shown), part = shown - whole;
    const float wanted = part < LeastPart ? whole - 1 + MostPart : whole + std::min(part, MostPart);
    for (auto& cell : Shelf()->Children()) cell->Style().width = room / wanted;
}

// --- Its place ---

// The screen is about to move everything. What can be seen stays in the middle, or comes there.
void SectionView::RememberPlace() {
    const float left = Scroll()->Offset().x, width = Scroll()->Box().width;
    const auto isInView = [&](const Rect& box) { return box.x >= left && box.Right() <= left + width; };
    const auto cells = Shelf()->Children();
    if (width == 0 || cells.empty()) return;
    leftAt.reset();
    if (middle && isInView(middle->Box())) return;
    middle = *std::ranges::min_element(
        cells, {}, [&](auto& cell) { return std::abs(cell->Box().Center().x - left - width / 2); });
}

void SectionView::BeginAnew() {
    placedFor = SameLesson();
    leftAt.reset();
    middle = nullptr;
    KeepPlace();
}

void SectionView::KeepPlace() {
    if (leftAt) return Scroll()->SetOffset({*leftAt, 0});
    if (!middle) middle = findFirst ? findFirst() : Newest();
    if (middle) Scroll()->SetOffset({middle->Box().Center().x - Scroll()->Box().width / 2, 0});
}

// The cell that the last lesson has brought. The one that comes next stands beside it.
Ref<Element> SectionView::Newest() const {
    Ref<Element> newest;
    for (auto& cell : Shelf()->Children()) {
        if (cell->HasClass("cell--locked")) break;
        newest = cell;
    }
    return newest;
}
