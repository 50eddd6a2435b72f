#include "app/books/BookOverlayView.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"

void BookOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { BookEvents::CloseButtonTapped(); });
    WhenTurned(TopElement->Q("NextCorner"), BookEvents::PageTurnForwardsTapped);
    WhenTurned(TopElement->Q("PreviousCorner"), BookEvents::PageTurnBackwardsTapped);
}

void BookOverlayView::Show() {
    UIView::Show();
    shown = Clock::UnscaledTime();
}

// Some children press for a long time, but a thumb holding the book stays even longer. A touch right after
// the book opens was meant for the cover.
bool BookOverlayView::RespondsTo(int finger) const {
    static constexpr double DebounceTime = 0.1, LongestPress = 3; // in seconds
    const Touch* touch = Input::Find(finger);
    return touch && touch->since > shown + DebounceTime && touch->Seconds() < LongestPress;
}

// Responds to a tap, or to a finger dragging the corner over, however briefly.
void BookOverlayView::WhenTurned(const Ref<Element>& corner, const Event<>& turned) {
    const auto turn = [this, &turned](int finger) {
        if (RespondsTo(finger)) turned();
    };
    corner->On<PointerDown>(*this, [corner](PointerDown& event) { corner->CapturePointer(event.pointer); });
    corner->On<PointerLeave>(*this, [corner, turn](PointerLeave& event) {
        if (!corner->HoldsPointer(event.pointer)) return;
        Pointers::EndPress(event.pointer); // a finger turns only one page, even if it comes back
        corner->ReleasePointer(event.pointer);
        turn(event.pointer);
    });
    corner->On<Click>(*this, [turn](Click& event) { turn(event.pointer); });
}
