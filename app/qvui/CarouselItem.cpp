#include "app/qvui/CarouselItem.h"

#include "engine/base/Clock.h"

void CarouselItem::ItemCameIntoView() {
    InputEnabled = true;
    cameIntoView = Clock::UnscaledTime();
}

bool CarouselItem::HeedsTaps() const {
    return InputEnabled && Clock::UnscaledTime() >= cameIntoView + SlideInMilliseconds / 1000;
}

void CarouselItem::WhenTapped(const Ref<Element>& element, std::function<void()> action) {
    element->On<Click>(*this, [this, action = std::move(action)](Click&) {
        if (HeedsTaps()) action();
    });
}

void CarouselItem::WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action) {
    element->On<PointerDown>(*this, [this, element](PointerDown& event) {
        if (HeedsTaps()) element->CapturePointer(event.pointer);
    });
    element->On<PointerUp>(*this, [this, element, action = std::move(action)](PointerUp& event) {
        if (!element->HoldsPointer(event.pointer)) return;
        element->ReleasePointer(event.pointer);
        if (InputEnabled) action();
    });
}
