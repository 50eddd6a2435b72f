#include "app/onboarding/CarouselItemFtue.h"

#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void CarouselItemFtue::RegisterButtonCallbacks() {
    if (auto button = TopElement->Q<Button>("ContinueButton"))
        WhenTapped(button, [this] { HandleContinueButtonClicked(); });
}

void CarouselItemFtue::HandleContinueButtonClicked() { FtueEvents::ContinueButtonPressed(); }

std::string CarouselItemFtue::Prompt() const {
    auto header = TopElement->Q<Label>("HeaderLabel");
    return header ? header->Text() : "";
}
