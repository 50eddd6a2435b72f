// SectionView: what a tab beside the map shows: a shelf along which a child finds what she has earned, and
// what lessons still bring. It comes and goes with its tab.
#pragma once

#include "app/map_pages/CellView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/ScrollView.h"

class SectionView : public UIView {
public:
    SectionView(Held<Element> topElement, MapTab tab) : UIView(std::move(topElement), true), tab(tab) {}

    Ref<Element> Shelf() const { return TopElement->Q("InnerScrollContainer"); }
    void BeginAt(const Ref<Element>& cell); // in place of the shelf's beginning, before it is laid out

protected:
    void RegisterButtonCallbacks() override;

private:
    void BounceView();
    void FollowEdges(float tabWidth);
    void ScrollToNewest();
    void ScrollTo(const Ref<Element>& cell);

    const MapTab tab;
    Tween bounce;
};
