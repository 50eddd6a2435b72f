// CarouselItem: one slide of a carousel, which tells it what happens to it.
#pragma once

#include "app/qvui/UIView.h"

class CarouselItem : public UIView {
public:
    using UIView::UIView;

    virtual void ItemCameIntoView() {}
    virtual void ItemLeftView() {}
    virtual void HandleDeviceRotated() {}
};
