#include "app/onboarding/CarouselItemFtue.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void FtueWaiting::Set(const Ref<Button>& button, bool on) {
    static constexpr double PatienceInMilliseconds = 4000;
    button->SetEnabled(!on);
    on ? ButtonExtensions::EnableLoopingAnimation(button) : ButtonExtensions::DisableLoopingAnimation(button);
    const auto slow = button->Parent()->Q("SlowLabel");
    slow->Style().display = DisplayStyle::None;
    if (!on) return;
    slow->Schedule(
        *slow,
        [button, slow] {
            if (button->HasClass(StyleClassConsts::ButtonLoading)) slow->Style().display = DisplayStyle::Flex;
        },
        PatienceInMilliseconds);
}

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
