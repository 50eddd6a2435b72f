#include "app/onboarding/FtueCarouselViewOnePointTwo.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/QuestionSlides.h"
#include "app/onboarding/ResponseSlides.h"
#include "app/onboarding/SurveySlides.h"

FtueCarouselViewOnePointTwo::FtueCarouselViewOnePointTwo(Held<Element> topElement,
                                                         const FtueChildModel& ofFamily,
                                                         Asset<FtueResponsePageDataSO> responses)
    : FtueCarouselViewChildSetup(std::move(topElement), ofFamily), responsePages(std::move(responses)) {}

// Each slide has the name of its element in the layout, and another one for reports, where "q" stands for a
// question and "c" for other content.
void FtueCarouselViewOnePointTwo::BuildCarouselItems() {
    AddSlide<FtuePageGetStartedAb>("SlideGetStarted", "initial_screen");
    childAgePage = AddSlide<FtuePageAgeEntry>("SlideChildAgeSelect", "q_age");
    introductionPage = AddSlide<FtuePageLearnAboutTeam>("SlideNoPrepRequired", "c_team_intro");
    ReplyWhenAnswered(introductionPage, "Introduction", FtueEvents::AgeEntered);
    AddClassJoinCodeSlides("q_join_code_entry", "c_join_code_response_content");
    HideCarouselItem(classJoinCodeEntryPage); // shown only to families with a code
    genderPage = AddSlide<FtuePageGenderSelect>("SlideGenderSelect", "q_gender");
    learningStartedPage =
        AddSlide<FtuePageLearningStartedSelect>("SlideLearningInSchoolSelect", "q_learning_started");
    readingStagePage = AddSlide<FtuePageReadingStageSelect>("SlideReadingStageSelect", "q_reading_stage");
    dynamicResponseOne = AddSlide<FtuePageDynamicResponse>("SlideRightPlace", "c_reading_stage_1");
    dynamicResponseTwo = AddSlide<FtuePageDynamicResponse>("SlideNextStep", "c_reading_stage_2");
    AddSlide<FtuePageMotivationMultipleChoice>("SlideMotivationSurvey", "q_reason");
    AddSlide<FtuePageLearningDifferencesSelect>("SlideLearningDifferences", "q_learning_differences");
    inGoodHandsPage = AddSlide<FtuePageInGoodHands>("SlideInGoodHandsDefault", "c_learning_differences");
    readingMethodPage = AddSlide<FtuePageReadingMethodSelect>("SlideReadingMethodSelect", "q_school_methods");
    learningMethodReply = AddSlide<FtuePageDynamicResponse>("SlideStandsByItself", "c_school_methods");
    AddSlide<FtuePageMainChallengeSelectV2>("SlideMainChallengeSelect", "q_main_challenge");
    mainChallengeReply = AddSlide<FtuePageDynamicResponse>("SlideLessExpensive", "c_main_challenge");
    AddSlide<FtuePageScreenUseSelect>("SlideScreenUseSelect", "q_screen_use");
    AddSlide<FtueSlideHowSupportedSurvey>("SlideHowSupportedSurvey", "q_how_supported");
    AddSlide<FtueSlideStayEngagedSurvey>("SlideStayEngagedSurvey", "q_stay_engaged");
    stayEngagedReply = AddSlide<FtuePageDynamicResponseStayEngaged>("SlideGreatNews", "c_stay_engaged");
    AddSlide<FtuePageFocusDurationSelect>("SlideStayFocusedSelect", "q_focus_duration");
    const auto lessonsPerWeekPage =
        AddSlide<FtuePageLessonsPerWeekSelect>("SlideLessonsPerWeekSelect", "q_lesson_frequency");
    // This page's tip recommends a number of lessons for the child's age.
    ReplyWhenAnswered(lessonsPerWeekPage, "LessonsPerWeek", FtueEvents::AgeEntered);
    const auto videoPage = AddSlide<FtueSlideVideo>("SlideVideo", "c_video");
    ReplyWhenAnswered(videoPage, "FocusDuration", FtueEvents::FocusDurationSelected);
    AddSlide<FtueSlideYouTeachSurvey>("SlideYouTeachSurvey", "q_you_teach");
    AddSlide("SlideJoinMillions", "c_social_proof");
    AddSlide<FtuePageHowDidYouHear>("SlideHDYH", "q_hdyh");
    personalizingPage = AddSlide<FtueSlidePersonalizing>("SlidePersonalizing", "c_personalizing");
    emailPage = AddSlide<FtuePageEmailEntry>("CollectEmail", "q_email");
    childNamePage = AddSlide<FtuePageNameEntry>("SlideChildNameEntry", "q_child_name");
    avatarPage = AddSlide<FtuePageAvatarSelect>("SlideAvatarSelect", "q_avatar");
    certificatePage = AddSlide<FtuePageCertificate>("SlideCertificate", "c_certificate");

    // The other replies are chosen later, since they depend on the family's answers.
    SetReply(stayEngagedReply, FtueResponseSlideType::GreatNews);
    SetReply(certificatePage, FtueResponseSlideType::EndOfProgram);
}

void FtueCarouselViewOnePointTwo::RegisterButtonCallbacks() {
    FtueCarouselViewChildSetup::RegisterButtonCallbacks();
    FtueEvents::LearningStartedSelected.Add(
        *this, [this](const auto& started) { SetLearningStartedResponse(started.answer); });
    FtueEvents::ReadingStageSelected.Add(*this, [this](const auto& stage) {
        SetReply(dynamicResponseOne, ReadingStages[stage.answer].replyAboutStage);
        SetReply(dynamicResponseTwo, ReadingStages[stage.answer].replyAboutNextStage);
    });
    FtueEvents::LearningMethodSelected.Add(*this, [this](LearningAtSchoolMethodQuestion method) {
        SetReply(learningMethodReply, ReadingMethods[method].reply);
    });
    FtueEvents::MainChallengeSelected.Add(*this, [this](const auto& challenge) {
        SetReply(mainChallengeReply, MainChallenges[challenge.answer].reply);
    });
}

void FtueCarouselViewOnePointTwo::RemovePagesForAddingChild() {
    RemoveAllBut({childAgePage, classJoinCodeResponsePage, genderPage, childNamePage, avatarPage});
    ShowCarouselItemAfter(classJoinCodeSelectPage, childAgePage);
    genderPage->SetContentCentered();
    childNamePage->HideTipLabel();
    initialPagesOmittedFromProgress = 0;
    ShowSlide(0, /*skipToSlide*/ true);
}

void FtueCarouselViewOnePointTwo::ShowEmailSkipButton() { emailPage->SetSkipButtonVisible(true); }

bool FtueCarouselViewOnePointTwo::IsActive(std::initializer_list<Ref<CarouselItemFtue>> pages) const {
    return std::ranges::find(pages, ActiveSlide()) != pages.end();
}
bool FtueCarouselViewOnePointTwo::ShouldHideBackButton() const {
    return IsActive({personalizingPage, emailPage, childNamePage});
}
bool FtueCarouselViewOnePointTwo::ShouldHideProgressBar() const {
    return IsActive({emailPage, childNamePage, avatarPage, certificatePage});
}

// --- Effects of the answers ---

void FtueCarouselViewOnePointTwo::SetReply(const Ref<FtuePageDynamicResponse>& page,
                                           FtueResponseSlideType type) {
    if (auto data = responsePages->GetResponsePageData(type)) page->ApplyPageData(*data);
}

void FtueCarouselViewOnePointTwo::SetLearningStartedResponse(LearningStartedQuestion answer) {
    if (answer == LearningStartedQuestion::NotYet) {
        HideCarouselItem(readingStagePage);
        HideCarouselItem(readingMethodPage);
        HideCarouselItem(learningMethodReply);
        // For other children, the answer about their reading stage chooses these two replies.
        SetReply(dynamicResponseOne, FtueResponseSlideType::RightPlaceToStart);
        SetReply(dynamicResponseTwo, FtueResponseSlideType::StepByStep);
        // Answers the hidden question about the method, since both answers are reported together.
        return FtueEvents::LearningMethodSelected(LearningAtSchoolMethodQuestion::NotYet);
    }
    ShowCarouselItemAfter(readingStagePage, learningStartedPage);
    ShowCarouselItemAfter(readingMethodPage, inGoodHandsPage);
    ShowCarouselItemAfter(learningMethodReply, readingMethodPage);
    readingMethodPage->SetChildStartedReading(answer);
}
