#include "app/onboarding/FtueCarouselViewOnePointTwo.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/QuestionSlides.h"
#include "app/onboarding/ResponseSlides.h"
#include "app/onboarding/SurveySlides.h"

FtueCarouselViewOnePointTwo::FtueCarouselViewOnePointTwo(Held<Element> topElement,
                                                         const FtueChildModel& ofFamily,
                                                         Asset<FtueResponsePageDataSO> responses)
    : FtueCarouselViewChildSetup(std::move(topElement), ofFamily), responsePages(std::move(responses)) {}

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
    learningMethodResponse = AddSlide<FtuePageDynamicResponse>("SlideStandsByItself", "c_school_methods");
    AddSlide<FtuePageMainChallengeSelectV2>("SlideMainChallengeSelect", "q_main_challenge");
    mainChallengeResponse = AddSlide<FtuePageDynamicResponse>("SlideLessExpensive", "c_main_challenge");
    AddSlide<FtuePageScreenUseSelect>("SlideScreenUseSelect", "q_screen_use");
    AddSlide<FtueSlideHowSupportedSurvey>("SlideHowSupportedSurvey", "q_how_supported");
    AddSlide<FtueSlideStayEngagedSurvey>("SlideStayEngagedSurvey", "q_stay_engaged");
    stayEngagedResponse = AddSlide<FtuePageDynamicResponseStayEngaged>("SlideGreatNews", "c_stay_engaged");
    AddSlide<FtuePageFocusDurationSelect>("SlideStayFocusedSelect", "q_focus_duration");
    const auto lessonsPerWeekPage =
        AddSlide<FtuePageLessonsPerWeekSelect>("SlideLessonsPerWeekSelect", "q_lesson_frequency");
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

    SetResponse(stayEngagedResponse, FtueResponseSlideType::GreatNews);
    SetResponse(certificatePage, FtueResponseSlideType::EndOfProgram);
}

void FtueCarouselViewOnePointTwo::RegisterButtonCallbacks() {
    FtueCarouselViewChildSetup::RegisterButtonCallbacks();
    FtueEvents::LearningStartedSelected.Add(
        *this, [this](const auto& started) { SetLearningStartedResponse(started.answer); });
    FtueEvents::ReadingStageSelected.Add(*this, [this](const auto& stage) {
        SetResponse(dynamicResponseOne, ReadingStages[stage.answer].replyAboutStage);
        SetResponse(dynamicResponseTwo, ReadingStages[stage.answer].replyAboutNextStage);
    });
    FtueEvents::LearningMethodSelected.Add(*this, [this](LearningAtSchoolMethodQuestion method) {
        SetResponse(learningMethodResponse, ReadingMethods[method].reply);
    });
    FtueEvents::MainChallengeSelected.Add(*this, [this](const auto& challenge) {
        SetResponse(mainChallengeResponse, MainChallenges[challenge.answer].reply);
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

void FtueCarouselViewOnePointTwo::SetResponse(const Ref<FtuePageDynamicResponse>& page,
                                              FtueResponseSlideType type) {
    if (auto data = responsePages->GetResponsePageData(type)) page->ApplyPageData(*data);
}

void FtueCarouselViewOnePointTwo::SetLearningStartedResponse(LearningStartedQuestion response) {
    if (response == LearningStartedQuestion::NotYet) {
        HideCarouselItem(readingStagePage);
        HideCarouselItem(readingMethodPage);
        HideCarouselItem(learningMethodResponse);
        SetResponse(dynamicResponseOne, FtueResponseSlideType::RightPlaceToStart);
        SetResponse(dynamicResponseTwo, FtueResponseSlideType::StepByStep);
        return FtueEvents::LearningMethodSelected(LearningAtSchoolMethodQuestion::NotYet);
    }
    ShowCarouselItemAfter(readingStagePage, learningStartedPage);
    ShowCarouselItemAfter(readingMethodPage, inGoodHandsPage);
    ShowCarouselItemAfter(learningMethodResponse, readingMethodPage);
    readingMethodPage->SetChildStartedReading(response);
}
