#include "older/widgets/NavigationDotButton.h"

COMPONENT(NavigationDotButton)

void NavigationDotButton::Fields(Archive& archive) {
    EACH_FIELD(archive, button, centerFillDot, currentPageOutlineCircle, previousPageDotColor,
               unreachedPageDotColor);
}

NavigationDotButton::NavigationDotState NavigationDotButton::DotState() const {
    using enum NavigationDotState;
    if (currentPageOutlineCircle->GetObject()->IsActiveSelf()) return CurrentPage;
    return centerFillDot->color == previousPageDotColor ? PreviousPage : UnreachedPage;
}

void NavigationDotButton::SetDotState(NavigationDotState newDotState) {
    using enum NavigationDotState;
    centerFillDot->GetObject()->SetActive(newDotState != CurrentPage);
    currentPageOutlineCircle->GetObject()->SetActive(newDotState == CurrentPage);
    if (newDotState != CurrentPage)
        centerFillDot->color = newDotState == PreviousPage ? previousPageDotColor : unreachedPageDotColor;
    button->interactable = newDotState == PreviousPage;
}
