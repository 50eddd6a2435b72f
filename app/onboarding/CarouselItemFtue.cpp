#include "app/onboarding/CarouselItemFtue.h"

#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void CarouselItemFtue::RegisterButtonCallbacks() {
    if (auto button = TopElement->Q<Button>("ContinueButton"))
        WhenTapped(button, [this] { HandleContinueButtonClicked(); });
}

void CarouselItemFtue::HandleContinueButtonClicked() { FtueEvents::ContinueButtonPressed(); }

void CarouselItemFtue::WhenTapped(const Ref<Element>& element, std::function<void()> action) {
    element->On<Click>(*this, [this, action = std::move(action)](Click&) {
        if (InputEnabled) action();
    });
}

void CarouselItemFtue::WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action) {
    element->On<PointerDown>(*this, [this, element](PointerDown& event) {
        if (InputEnabled) element->CapturePointer(event.pointer);
    });
    element->On<PointerUp>(*this, [this, element, action = std::move(action)](PointerUp& event) {
        if (!element->HoldsPointer(event.pointer)) return;
        element->ReleasePointer(event.pointer);
        if (InputEnabled) action();
    });
}

std::string CarouselItemFtue::Prompt() const {
    auto header = TopElement->Q<Label>("HeaderLabel");
    return header ? header->Text() : "";
}
