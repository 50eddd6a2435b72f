#include "app/books/BookOverlayView.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/ui/Button.h"

void BookOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { BookEvents::CloseButtonTapped(); });
    TopElement->Q("NextCorner")->On<PointerDown>(*this, [](PointerDown&) {
        BookEvents::PageTurnForwardsTapped();
    });
    TopElement->Q("PreviousCorner")->On<PointerDown>(*this, [](PointerDown&) {
        BookEvents::PageTurnBackwardsTapped();
    });
}
