#include "older/widgets/NavigationDotButton.h"

COMPONENT(NavigationDotButton)

void NavigationDotButton::Fields(Archive& archive) {
    EACH_FIELD(archive, button, centerFillDot, currentPageOutlineCircle, previousPageDotColor,
               unreachedPageDotColor);
}

void NavigationDotButton::SetDotState(NavigationDotState now) {
    using enum NavigationDotState;
    state = now;
    centerFillDot->GetObject()->SetActive(now != CurrentPage);
    currentPageOutlineCircle->GetObject()->SetActive(now == CurrentPage);
    if (now != CurrentPage)
        centerFillDot->color = now == PreviousPage ? previousPageDotColor : unreachedPageDotColor;
    button->interactable = now == PreviousPage;
}
