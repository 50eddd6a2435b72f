#include "app/onboarding/CarouselItemFtue.h"

#include "app/onboarding/FtueQuestions.h"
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

void CarouselItemFtue::AskByProgress(const char* ifStarted, const char* ifNotYet) {
    questionIfStarted = ifStarted;
    questionIfNotYet = ifNotYet;
    FtueEvents::LearningStartedSelected.Add(
        *this, [this](const auto& started) { SetLearningStarted(started.answer); });
}

void CarouselItemFtue::SetLearningStarted(LearningStartedQuestion answer) {
    const bool hasStarted = answer != LearningStartedQuestion::NotYet;
    TopElement->Q<Label>("HeaderLabel")->SetText(hasStarted ? questionIfStarted : questionIfNotYet);
}
