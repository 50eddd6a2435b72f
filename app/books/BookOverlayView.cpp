#include "app/books/BookOverlayView.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/ui/Button.h"

void BookOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { BookEvents::CloseButtonTapped(); });
    TopElement->Q("NextCorner")->On<PointerDown>(*this, [this](PointerDown&) {
        if (tapsOnNext.GoOn()) return;
        tapsOnNext.Answered(); // perhaps only by the hand on a covered picture
        BookEvents::PageTurnForwardsTapped();
    });
    TopElement->Q("PreviousCorner")->On<PointerDown>(*this, [this](PointerDown&) {
        if (!tapsOnPrevious.GoOn()) BookEvents::PageTurnBackwardsTapped();
    });
    BookEvents::PageTurnAnimationComplete.Add(*this, [this] {
        tapsOnNext.Answered();
        tapsOnPrevious.Answered();
    });
}
