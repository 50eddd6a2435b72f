// NavigationDotButton: the dot for one page in a row of dots. Only pages that have been seen can be selected.
#pragma once

#include "engine/canvas/CanvasButton.h"

class NavigationDotButton : public Script {
public:
    MEMBER_ENUM(NavigationDotState, PreviousPage, CurrentPage, UnreachedPage)

    NavigationDotState DotState() const; // based on its appearance
    void SetDotState(NavigationDotState newDotState);
    Ref<CanvasButton> Button() const { return button; }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasButton> button;
    Ref<CanvasImage> centerFillDot, currentPageOutlineCircle;
    Color previousPageDotColor{0, 0, 0, 1}, unreachedPageDotColor{0.5f, 0.5f, 0.5f, 1};
};
