// SectionView: what a tab beside the map shows: a shelf along which a child finds what she has earned, and
// what lessons still bring. It comes and goes with its tab, and begins at what is newest.
#pragma once

#include "app/map_pages/CellView.h"
#include "app/qvui/events/MapTabEvents.h"

class SectionView : public UIView {
public:
    SectionView(Held<Element> topElement, MapTab tab) : UIView(std::move(topElement), true), tab(tab) {}

    Ref<Element> Shelf() const { return TopElement->Q("InnerScrollContainer"); }

protected:
    void RegisterButtonCallbacks() override;

private:
    void BounceView();
    void SetPaddings(float tabWidth);
    void ScrollToNewest();

    const MapTab tab;
    std::optional<float> oldHeight; // of the shelf, until it is laid out on the screen's new shape
    Tween bounce;
};
