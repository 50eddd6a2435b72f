#include "app/onboarding/ResponseSlides.h"

#include "app/onboarding/FtueQuestions.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/InlineStyle.h"

// --- The first page, and whoever has been here before ---

void FtuePageGetStartedAb::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("GetStartedButton"), [] { FtueEvents::ContinueButtonPressed(); });
    WhenTapped(TopElement->Q("LoginButtonAB"), [] { FtueEvents::LoginButtonPressed(); });
    // On phones the picture reaches up to the edge of the screen.
    FtueEvents::SafeAreaTopChanged.Add(*this, [this](float height) {
        TopElement->Q("TopImage")->Style().marginTop = DeviceOrientationUtility::IsPhone() ? -height : 0;
    });
}

void FtuePageLearnAboutTeam::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    WhenTapped(TopElement->Q("ClassCodeTextHolder"), [] {
        FtueEvents::ClassJoinCodeProvidedSet(true);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageLearnAboutTeam::HandleContinueButtonClicked() {
    FtueEvents::ClassJoinCodeProvidedSet(false);
    FtueEvents::ContinueButtonPressed();
}

void FtuePageNoPrepRequiredV2::RegisterButtonCallbacks() {
    FtuePageLearnAboutTeam::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}

void FtuePageNoPrepRequiredV2::SetChildAge(const std::string& age) {
    FtueTexts::Answer(TopElement, "Introduction", age);
}

// --- Answers with a text for each ---

void FtuePageAgeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this,
                               [this](const std::string& age) { FtueTexts::Answer(TopElement, "Age", age); });
}

void FtuePageLearningMethodResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::LearningMethodSelected.Add(*this, [this](LearningAtSchoolMethodQuestion method) {
        FtueTexts::Answer(TopElement, "Method", EnumName(method));
    });
}

void FtuePageMainChallengeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MainChallengeSelected.Add(*this, [this](const auto& challenge) {
        FtueTexts::Answer(TopElement, "Challenge", EnumName(challenge.answer));
    });
}

void FtuePageMotivationResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion motivation, bool isSet) {
        if (isSet) FtueTexts::Answer(TopElement, "Motivation", EnumName(motivation));
    });
}
