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
    // The shelf begins with this cell in its middle instead of the last one that is open.
    void BeginAt(const Ref<Element>& cell) { middle = cell; }

protected:
    void RegisterButtonCallbacks() override;

private:
    void BounceView();
    void FollowEdges(float tabWidth);
    void SpreadCells(float room);
    void RememberPlace();
    void KeepPlace();
    Ref<Element> Newest() const;
    Ref<ScrollView> Scroll() const { return TopElement->Q<ScrollView>(); }

    const MapTab tab;
    Ref<Element> middle; // the thing around which the shelf stands
    Tween bounce;
};
