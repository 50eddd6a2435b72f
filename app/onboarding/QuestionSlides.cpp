#include "app/onboarding/QuestionSlides.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/onboarding/FtueTexts.h"
#include "engine/ui/InlineStyle.h"

void FtuePageGenderSelect::SetContentCentered() {
    TopElement->Q("CarouselItemContent")->Style().justifyContent = FlexAlign::Center;
}

void FtuePageReadingMethodSelect::SetChildStartedReading(LearningStartedQuestion response) {
    FtueTexts::Set(TopElement->Q<Label>("HeaderLabel"),
                   response == LearningStartedQuestion::AtHome
                       ? "What method of teaching reading do you use?"
                       : "What reading method are they teaching at your child's {school}?");
}

void FtuePageMainChallengeSelectV2::RegisterButtonCallbacks() {
    FtueQuestion::RegisterButtonCallbacks();
    AskByProgress("What’s the main challenge you’ve faced when teaching your child to read?",
                  "What is the main reason why you haven’t started teaching your child to read yet?");
}

void FtuePageMotivationMultipleChoice::SetVisualElements() {
    FtuePageMultipleChoice::SetVisualElements();
    auto shuffled = Offered;
    CollectionExtensions::Shuffle(shuffled);
    for (auto& offer : shuffled) offer.button->BringToFront(); // which puts it last in the list
    TopElement->Q("ButtonElse")->BringToFront();
    std::vector<MotivationQuestion> reasons;
    for (auto& [button, reason] : Offered) reasons.push_back(reason);
    FtueEvents::MotivationOrderSet(reasons);
}

void FtuePageMotivationMultipleChoice::ProcessButtonData(MotivationQuestion motivation) {
    for (auto& [button, reason] : Offered) FtueEvents::MotivationSurveySet(reason, reason == motivation);
    FtueEvents::AnalyticsMotivationSurveyRequested(Asked());
}
