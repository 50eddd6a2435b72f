// SectionView: what a tab beside the map shows: a shelf along which a child finds what she has earned, and
// what lessons still bring. It comes and goes with its tab.
#pragma once

#include "app/map_pages/CellView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/user/SameLesson.h"
#include "engine/ui/ScrollView.h"

class SectionView : public UIView {
public:
    SectionView(Held<Element> topElement, MapTab tab);

    Ref<Element> Shelf() const { return TopElement->Q("InnerScrollContainer"); }
    // A child who hasn't been at the shelf before finds the cell that `find` gives in its middle, instead of
    // the last open one.
    void BeginAt(std::function<Ref<Element>()> find) { findFirst = std::move(find); }

protected:
    void RegisterButtonCallbacks() override;

private:
    void BounceView();
    void FollowEdges(float tabWidth);
    void SpreadCells(float room);
    void RememberPlace();
    void KeepPlace();
    void BeginAnew(); // another device has led the child further, or somebody else plays by now
    Ref<Element> Newest() const;
    Ref<ScrollView> Scroll() const { return TopElement->Q<ScrollView>(); }

    const MapTab tab;
    std::optional<float> leftAt; // how far the shelf was scrolled when the map was left
    Ref<Element> middle;         // or the thing around which it stands
    std::function<Ref<Element>()> findFirst;
    SameLesson placedFor;
    Tween bounce;
};
