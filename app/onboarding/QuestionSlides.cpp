#include "app/onboarding/QuestionSlides.h"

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

void FtuePageLessonsPerWeekSelect::RegisterButtonCallbacks() {
    FtueQuestion::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}

void FtuePageLessonsPerWeekSelect::SetChildAge(const std::string& age) {
    FtueTexts::Answer(TopElement, "LessonsPerWeek", age);
}

void FtuePageMainChallengeSelectV2::RegisterButtonCallbacks() {
    FtueQuestion::RegisterButtonCallbacks();
    FtueEvents::LearningStartedSelected.Add(
        *this, [this](const auto& started) { SetLearningStarted(started.answer); });
}

void FtuePageMainChallengeSelectV2::SetLearningStarted(LearningStartedQuestion response) {
    TopElement->Q<Label>("HeaderLabel")
        ->SetText(response == LearningStartedQuestion::NotYet
                      ? "What is the main reason why you haven’t started teaching your child to read yet?"
                      : "What’s the main challenge you’ve faced when teaching your child to read?");
}
