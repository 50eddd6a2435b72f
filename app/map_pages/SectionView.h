// SectionView: the content of a tab beside the map: a shelf with what the child has earned and what future
// lessons will unlock. It opens and closes with its tab, and starts at the item unlocked last.
#pragma once

#include "app/map_pages/CellView.h"
#include "app/qvui/events/MapTabEvents.h"

class SectionView : public UIView {
public:
    SectionView(Held<Element> topElement, MapTab tab)
        : UIView(std::move(topElement), /*hideOnAwake*/ true), tab(tab) {}

    Ref<Element> Shelf() const { return TopElement->Q("InnerScrollContainer"); }

protected:
    void RegisterButtonCallbacks() override;

private:
    void BounceView();
    void SetPaddings(float tabWidth);
    void ScrollToNewest();
    void ScrollToNewestIfHeightChanges();

    const MapTab tab;
    Tween bounce;
};
