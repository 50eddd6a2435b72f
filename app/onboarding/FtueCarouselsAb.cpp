#include "app/onboarding/FtueCarouselsAb.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/FtuePageCommitmentPact.h"
#include "app/onboarding/QuestionSlides.h"
#include "app/onboarding/ResponseSlides.h"
#include "app/onboarding/SurveySlides.h"

void FtueCarouselViewChildSetupAb::BuildCarouselItems() {
    AddSlide<FtuePageGetStartedAb>("SlideGetStarted", "initial_screen");
    AddSlide("SlideNoPrepRequired", "introduction_content");
    AddSlide<FtuePageMotivationMultipleChoice>("SlideMotivationSurvey", "reason_survey");
    const auto motivationReply = AddSlide("SlideInGoodHandsDefault", "reason_response_content");
    ReplyWhenAnswered(motivationReply, "Motivation", FtueEvents::MotivationSurveySet);
    introductionPage = AddSlide<FtuePageLearnAboutTeam>("SlideLearnAboutTeam", "team_intro_content");
    AddClassJoinCodeSlides("join_code_entry", "join_code_response_content");
    childAgePage = AddSlide<FtuePageAgeEntry>("SlideChildAgeSelect", "age");
    const auto ageReply = AddSlide("SlideTooEarly", "age_response_content");
    ReplyWhenAnswered(ageReply, "Age", FtueEvents::AgeEntered);
    genderPage = AddSlide<FtuePageGenderSelect>("SlideGenderSelect", "gender");
    avatarPage = AddSlide<FtuePageAvatarSelect>("SlideAvatarSelect", "avatar");
    childNamePage = AddSlide<FtuePageNameEntry>("SlideChildNameEntry", "child_name");
    AddSlide("SlideHowExciting", "child_name_response_content");
    AddSlide<FtuePageNameEntry>("SlideYourNameEntry", "grownup_name", /*ofGrownup*/ true);
    AddSlide<FtuePageAgeGrownupEntry>("SlideYourAgeSelect", "grownup_age");
    AddSlide<FtuePageRelationshipSelect>("SlideRelationshipSelect", "grownup_relation");
    AddSlide("SlideRootingForYou", "team_response_content");
    AddSlide<FtuePageMainChallengeSelect>("SlideMainChallengeSelect", "main_challenge");
    const auto challengeReply = AddSlide("SlideLifeIsBusy", "main_challenge_response_content");
    ReplyWhenAnswered(challengeReply, "Challenge", FtueEvents::MainChallengeSelected);
    learningInSchoolPage =
        AddSlide<FtuePageLearningInSchoolSelect>("SlideLearningInSchoolSelect", "learning_at_school");
    readingMethodPage =
        AddSlide<FtuePageReadingMethodSelect>("SlideReadingMethodSelect", "learning_at_school_methods");
    const auto methodReply = AddSlide("SlidePhonicsAndBeyond", "learning_at_school_response_content");
    ReplyWhenAnswered(methodReply, "Method", FtueEvents::LearningMethodSelected);
    AddSlide("SlideEffectiveLearning", "testimonial_content");
    AddSlide<FtuePageAptitudeTest>("SlideAptitudeSurvey", "reading_readiness");
}

void FtueCarouselViewChildSetupAb::RegisterButtonCallbacks() {
    FtueCarouselViewChildSetup::RegisterButtonCallbacks();
    FtueEvents::LearningInSchoolSelected.Add(
        *this, [this](const auto& atSchool) { SetLearningInSchoolResponse(atSchool.answer); });
}

void FtueCarouselViewChildSetupAb::SetLearningInSchoolResponse(LearningAtSchoolQuestion answer) {
    if (answer != LearningAtSchoolQuestion::NotYet)
        return ShowCarouselItemAfter(readingMethodPage, learningInSchoolPage);
    HideCarouselItem(readingMethodPage);
    // Answers the hidden question, which reports both answers and chooses the text of the next slide.
    FtueEvents::LearningMethodSelected(LearningAtSchoolMethodQuestion::NotYet);
}

void FtueCarouselViewChildSetupAb::RemovePagesForAddingChild() {
    RemoveAllBut({classJoinCodeEntryPage, classJoinCodeResponsePage, childAgePage, genderPage, avatarPage,
                  childNamePage});
    ShowCarouselItem(classJoinCodeSelectPage, 0);
    initialPagesOmittedFromProgress = 0;
    ShowSlide(0, /*skipToSlide*/ true);
}

void FtueCarouselViewFinalizeAb::BuildCarouselItems() {
    AddSlide<FtuePageHowDidYouHear>("SlideHDYH", "how_did_you_hear");
    AddSlide<FtuePageEmailEntry>("CollectEmail", "email");
    AddSlide<FtuePageTestimonialAutoAdvance>("PageTestimonial", "email_content_response");
    commitmentPactPage = AddSlide<FtuePageCommitmentPact>("CommitmentPact", "commitment_pact");
    HideCarouselItem(commitmentPactPage);
}

void FtueCarouselViewFinalizeAb::ConfigureCommitmentPact(bool showCommitmentPact) {
    if (showCommitmentPact)
        ShowCarouselItem(commitmentPactPage, TotalSlides());
    else
        HideCarouselItem(commitmentPactPage);
}
