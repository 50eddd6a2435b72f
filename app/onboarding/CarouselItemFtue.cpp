#include "app/onboarding/CarouselItemFtue.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void CarouselItemFtue::RegisterButtonCallbacks() {
    if (auto button = TopElement->Q<Button>("ContinueButton"))
        WhenTapped(button, [this] { HandleContinueButtonClicked(); });
}

void CarouselItemFtue::HandleContinueButtonClicked() { FtueEvents::ContinueButtonPressed(); }

FtueAsked CarouselItemFtue::Asked() const {
    const auto header = TopElement->Q<Label>("HeaderLabel");
    return {AnalyticName, header ? header->Text() : ""};
}
