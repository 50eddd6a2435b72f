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

// Some children press for a long time, but a thumb holding the book stays even longer. A touch right after
// the book opens was meant for the cover.
bool BookOverlayView::CanTurnPage(int finger) const {
    static constexpr double DebounceTime = 0.1, MaxPressTime = 3; // in seconds
    const Touch* touch = Input::Find(finger);
    if (!touch) return false;
    const bool wasMeantForCover = touch->downTime <= shownTime + DebounceTime;
    const bool isHoldingBook = touch->Seconds() >= MaxPressTime;
    return !wasMeantForCover && !isHoldingBook;
}

// Responds to a tap, or to a finger dragging the corner over, however briefly.
void BookOverlayView::RegisterCorner(const Ref<Element>& corner, const Event<>& pageTurned) {
    const auto turnPage = [this, &pageTurned](int finger) {
        if (CanTurnPage(finger)) pageTurned();
    };
    corner->On<PointerDown>(*this, [corner](PointerDown& event) { corner->CapturePointer(event.pointer); });
    corner->On<PointerLeave>(*this, [corner, turnPage](PointerLeave& event) {
        if (!corner->HoldsPointer(event.pointer)) return;
        Pointers::EndPress(event.pointer); // a finger turns only one page, even if it comes back
        corner->ReleasePointer(event.pointer);
        turnPage(event.pointer);
    });
    corner->On<Click>(*this, [turnPage](Click& event) { turnPage(event.pointer); });
}
