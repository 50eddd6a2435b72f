// CarouselItemFtue: one slide of onboarding. A button named "ContinueButton" leads on to the next one. What a
// slide learns, it tells over FtueEvents.
#pragma once

#include "app/qvui/CarouselItem.h"
#include "app/qvui/events/FtueEvents.h"

class CarouselItemFtue : public CarouselItem {
public:
    CarouselItemFtue(Held<Element> topElement, std::string analyticName)
        : CarouselItem(std::move(topElement)), AnalyticName(std::move(analyticName)) {}

    const std::string AnalyticName;

protected:
    void RegisterButtonCallbacks() override;
    virtual void HandleContinueButtonClicked();
    FtueAsked Asked() const;
    // Words its question as the child's progress wants it, which an earlier slide asks for.
    void AskByProgress(const char* ifStarted, const char* ifNotYet);
};
