// FtueFlowControllerOnePointTwo: the onboarding flow for new families if the remote settings choose
// version 1. It's one long series of questions and answers with the sign-up near the end, followed by a plan
// for the child. Also used if a family still has to name its child after a restart.
#pragma once

#include "app/onboarding/FtueCarouselViewOnePointTwo.h"
#include "app/onboarding/FtueFlowControllerBase.h"

class FtueFlowControllerOnePointTwo : public FtueFlowControllerBase {
public:
    FtueFlowControllerOnePointTwo(Held<Element> rootElement, const FtueChildModel& familyAnswers,
                                  bool firstTime, Asset<FtueResponsePageDataSO> responses)
        : FtueFlowControllerBase(std::move(rootElement), familyAnswers, firstTime),
          responsePages(std::move(responses)) {}

    void SetTotalLessons(int totalLessons) { readingPlanPage->SetTotalLessons(totalLessons); }
    // Skips to the child's name, because the family has already answered the questions before it. The reading
    // plan assumes two to three lessons per week if their number is unknown.
    void SetupForFinishingChildName(std::optional<LessonsPerWeekQuestion> lessonsPerWeek);
    void ConfigureEmailOptional() { carousel->ShowEmailSkipButton(); }

    Ref<FtueCarouselViewBase> ActiveCarousel() const override { return carousel.Get(); }
    bool ContinueFlowAfterSignup() const override { return true; }

protected:
    void InstantiateViews() override;
    void RegisterEventListeners() override;
    Ref<FtueCarouselViewChildSetup> ChildSlides() const override { return carousel.Get(); }
    void HandleContinueButtonPressed() override;
    float Progress() const override;
    bool CanGoBack() const override;
    bool ShowsTopBar() const override;
    void UpdateChrome() override;
    bool ShowsProgressBar() const override { return !IsFirstTime || !carousel->ShouldHideProgressBar(); }
    int GetCurrentStepNumber() const override;
    std::string GetCurrentScreenName() const override;

private:
    Task<> ShowFinalPage(Held<UIView> page);
    Task<> ConfirmChild();

    const Asset<FtueResponsePageDataSO> responsePages;
    Held<FtueCarouselViewOnePointTwo> carousel;
    Held<FtueSlideReadingPlan> readingPlanPage;
    // The final page follows all slides: the reading plan or, when adding a child, the base class's
    // confirmPage.
    bool isOnFinalPage = false;
};
