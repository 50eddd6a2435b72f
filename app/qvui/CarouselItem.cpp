#include "app/qvui/CarouselItem.h"

#include "engine/input/Input.h"

void CarouselItem::WhenTapped(const Ref<Element>& element, std::function<void()> action) {
    element->On<Click>(*this, [this, action = std::move(action)](Click&) {
        if (InputEnabled) action();
    });
}

static bool HasSlippedOff(const Element& element, const PointerUp& event) {
    const Touch* touch = Input::Find(event.pointer);
    return touch && Input::HasLeft(touch->from, touch->position) &&
           !element.Contains(element.FromPanel(event.position));
}

void CarouselItem::WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action) {
    element->On<PointerDown>(*this, [this, element](PointerDown& event) {
        if (InputEnabled) element->CapturePointer(event.pointer);
    });
    element->On<PointerUp>(*this, [this, element, action = std::move(action)](PointerUp& event) {
        if (!element->HoldsPointer(event.pointer)) return;
        element->ReleasePointer(event.pointer);
        if (InputEnabled && !HasSlippedOff(*element, event)) action();
    });
}
