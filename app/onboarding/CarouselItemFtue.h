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

    // Words the question of a slide that asks by progress. An earlier slide tells how far the child is.
    void SetLearningStarted(LearningStartedQuestion response);

protected:
    void RegisterButtonCallbacks() override;
    virtual void HandleContinueButtonClicked();
    FtueAsked Asked() const;
    void AskByProgress(const char* ifStarted, const char* ifNotYet);

private:
    const char *questionIfStarted = "", *questionIfNotYet = "";
};
