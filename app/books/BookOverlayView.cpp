#include "app/books/BookOverlayView.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"

void BookOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { BookEvents::CloseButtonTapped(); });
    RegisterCorner(TopElement->Q("NextCorner"), BookEvents::PageTurnForwardsTapped);
    RegisterCorner(TopElement->Q("PreviousCorner"), BookEvents::PageTurnBackwardsTapped);
}

void BookOverlayView::Show() {
    UIView::Show();
    shownTime = Clock::UnscaledTime();
}

// Touches right after the book has opened were meant for the cover. A very long touch is a thumb that holds
// the device at the corner: some children press for a long time, but a thumb stays even longer.
bool BookOverlayView::CanTurnPage(int finger) const {
    static constexpr double DebounceTime = 0.1, MaxPressTime = 3; // in seconds
    const Touch* touch = Input::Find(finger);
    if (!touch) return false;
    const bool wasMeantForCover = touch->downTime <= shownTime + DebounceTime;
    const bool isHoldingBook = touch->Seconds() >= MaxPressTime;
    return !wasMeantForCover && !isHoldingBook;
}

// A tap on the corner turns the page. So does a finger that goes down there and slides off, as if it dragged
// the page over.
void BookOverlayView::RegisterCorner(const Ref<Element>& corner, const Event<>& pageTurned) {
    const auto turnPage = [this, &pageTurned](int finger) {
        if (CanTurnPage(finger)) pageTurned();
    };
    corner->On<PointerDown>(*this, [corner](PointerDown& event) { corner->CapturePointer(event.pointer); });
    corner->On<PointerLeave>(*this, [corner, turnPage](PointerLeave& event) {
        if (!corner->HoldsPointer(event.pointer)) return;
        Pointers::EndPress(event.pointer); // no click follows if the finger comes back to the corner
        corner->ReleasePointer(event.pointer);
        turnPage(event.pointer);
    });
    corner->On<Click>(*this, [turnPage](Click& event) { turnPage(event.pointer); });
}
