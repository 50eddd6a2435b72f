// NavigationDotButton: a page's dot in a row of them. Only pages that were seen before can be tapped.
#pragma once

#include "engine/canvas/CanvasButton.h"

class NavigationDotButton : public Script {
public:
    MEMBER_ENUM(NavigationDotState, PreviousPage, CurrentPage, UnreachedPage)

    NavigationDotState DotState() const; // as it looks
    void SetDotState(NavigationDotState newDotState);
    Ref<CanvasButton> Button() const { return button; }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasButton> button;
    Ref<CanvasImage> centerFillDot, currentPageOutlineCircle;
    Color previousPageDotColor{0, 0, 0, 1}, unreachedPageDotColor{0.5f, 0.5f, 0.5f, 1};
};
