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

// Some children press for long, but a thumb that holds the book there stays. Who comes right after the book
// has opened meant the cover.
bool BookOverlayView::Heeds(int finger) const {
    static constexpr double DebounceTime = 0.1, LongestPress = 3; // in seconds
    const Touch* touch = Input::Find(finger);
    return touch && touch->since > shown + DebounceTime && touch->Seconds() < LongestPress;
}

// By a tap, or by a finger that pulls the corner over, however short.
void BookOverlayView::WhenTurned(const Ref<Element>& corner, const Event<>& turned) {
    const auto turn = [this, &turned](int finger) {
        if (Heeds(finger)) turned();
    };
    corner->On<PointerDown>(*this, [corner](PointerDown& event) { corner->CapturePointer(event.pointer); });
    corner->On<PointerLeave>(*this, [corner, turn](PointerLeave& event) {
        if (!corner->HoldsPointer(event.pointer)) return;
        Pointers::EndPress(event.pointer); // it turns one page, also if it comes back
        corner->ReleasePointer(event.pointer);
        turn(event.pointer);
    });
    corner->On<Click>(*this, [turn](Click& event) { turn(event.pointer); });
}
