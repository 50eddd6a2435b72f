#include "app/books/BookOverlayView.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"

void BookOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { BookEvents::CloseButtonTapped(); });
    WhenTurned(TopElement->Q("NextCorner"), [this] {
        if (tapsOnNext.GoOn()) return;
        tapsOnNext.Answered(); // perhaps only by the hand on a covered picture
        BookEvents::PageTurnForwardsTapped();
    });
    WhenTurned(TopElement->Q("PreviousCorner"), [this] {
        if (!tapsOnPrevious.GoOn()) BookEvents::PageTurnBackwardsTapped();
    });
    BookEvents::PageTurnAnimationComplete.Add(*this, [this] {
        tapsOnNext.Answered();
        tapsOnPrevious.Answered();
    });
}

// By a tap, or by a finger that pulls the corner over, however short. A thumb that holds the book there
// stays.
void BookOverlayView::WhenTurned(const Ref<Element>& corner, std::function<void()> action) {
    corner->On<PointerDown>(*this, [corner](PointerDown& event) { corner->CapturePointer(event.pointer); });
    corner->On<PointerLeave>(*this, [corner, action](PointerLeave& event) {
        const Touch* touch = Input::Find(event.pointer);
        if (corner->HoldsPointer(event.pointer) && touch && touch->IsBrief()) action();
    });
    corner->On<Click>(*this, [action](Click& event) {
        const Touch* touch = Input::Find(event.pointer);
        if (touch && touch->IsBrief()) action();
    });
}
