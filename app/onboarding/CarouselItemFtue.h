// CarouselItemFtue: an onboarding slide. A button named "ContinueButton" leads to the next one. Slides report
// answers through FtueEvents.
#pragma once

#include "app/qvui/CarouselItem.h"
#include "app/qvui/events/FtueEvents.h"

class CarouselItemFtue : public CarouselItem {
public:
    CarouselItemFtue(Held<Element> topElement, std::string analyticName)
        : CarouselItem(std::move(topElement)), AnalyticName(std::move(analyticName)) {}

    const std::string AnalyticName;

    // Picks the question that fits the answer, on slides that use AskByProgress.
    void SetLearningStarted(LearningStartedQuestion answer);

protected:
    void RegisterButtonCallbacks() override;
    virtual void HandleContinueButtonClicked();
    FtueAsked Asked() const; // the slide's name and question, to report with an answer
    // Takes two wordings of the question: for children who have started learning to read, and for all others.
    void AskByProgress(const char* ifStarted, const char* ifNotYet);

private:
    const char *questionIfStarted = "", *questionIfNotYet = "";
};
