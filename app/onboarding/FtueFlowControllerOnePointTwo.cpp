#include "app/onboarding/FtueFlowControllerOnePointTwo.h"

#include "app/canvas_widgets/UIAudioManager.h"
#include "app/qvui/events/FtueEvents.h"

void FtueFlowControllerOnePointTwo::InstantiateViews() {
    FtueFlowControllerBase::InstantiateViews();
    carousel = Make<FtueCarouselViewOnePointTwo>(RootElement->Q("SetupCarousel"), answers, responsePages);
    readingPlanPage = Make<FtueSlideReadingPlan>(RootElement->Q("SlideReadingPlan"), /*hideOnAwake*/ true);
    carousel->ShowSlide(0, /*skipToSlide*/ true);
}

void FtueFlowControllerOnePointTwo::RegisterEventListeners() {
    FtueFlowControllerBase::RegisterEventListeners();
    FtueEvents::ConfirmComplete.Add(*this, [this] {
        if (!IsFirstTime) AddChild(); // a new family's first child is created by the sign-up
    });
    FtueEvents::LessonsPerWeekSelected.Add(
        *this, [this](const auto& lessons) { readingPlanPage->SetEstimatedCompletion(lessons.answer); });
    FtueEvents::FinishChildNameSuccess.Add(*this, [this] { Begin(ShowFinalPage(readingPlanPage)); });
}

void FtueFlowControllerOnePointTwo::SetupForFinishingChildName(
    std::optional<LessonsPerWeekQuestion> lessonsPerWeek) {
    carousel->SkipToChildName();
    topBar->ShowInstantly();
    UpdateChrome();
    readingPlanPage->SetEstimatedCompletion(lessonsPerWeek.value_or(LessonsPerWeekQuestion::TwoToThree));
}

// --- Moving forward ---

void FtueFlowControllerOnePointTwo::HandleContinueButtonPressed() {
    if (isOnFinalPage) { // the tap was on the reading plan's button, which ends onboarding
        FtueEvents::FtueComplete();
        return FtueEvents::AudioRequested(UIAudioManagerClip::NavigateForward, /*volume*/ 1);
    }
    if (carousel->HasMoreSlides()) return ShowNextSlide(/*volume*/ 1);
    // New families can tap the last slide's button again if the server didn't get the child's name. When a
    // family adds another child, only the first tap counts.
    if (IsFirstTime) {
        hasLeftSlides = true;
        UpdateChrome();
        FtueEvents::AttemptFinishChildName();
    } else if (!hasLeftSlides) {
        Begin(ConfirmChild());
    }
}

Task<> FtueFlowControllerOnePointTwo::ConfirmChild() {
    co_await LeaveSlides();
    co_await ShowFinalPage(confirmPage);
    Celebrate(/*volume*/ 1);
}

Task<> FtueFlowControllerOnePointTwo::ShowFinalPage(Held<UIView> page) {
    isOnFinalPage = true;
    co_await ShowCompletionPage(page);
}

// --- The top bar ---

float FtueFlowControllerOnePointTwo::Progress() const {
    // For new families, the bar would be full on the last slide, but it's hidden by then.
    const int slides = IsFirstTime ? carousel->TotalSlides() - 1 : carousel->TotalSlides();
    return float(QuestionsDone()) / float(slides);
}
bool FtueFlowControllerOnePointTwo::CanGoBack() const {
    if (!IsFirstTime) return !hasLeftSlides;
    return carousel->CurrentSlideIndex() > 0 && !carousel->ShouldHideBackButton();
}
bool FtueFlowControllerOnePointTwo::ShowsTopBar() const {
    return !IsFirstTime || carousel->CurrentSlideIndex() > 0;
}
void FtueFlowControllerOnePointTwo::UpdateChrome() {
    FtueFlowControllerBase::UpdateChrome();
    if (carousel->IsPersonalizing()) topBar->HideLeft(/*resetToRightAfter*/ true).Forget();
}

// --- Analytics ---

int FtueFlowControllerOnePointTwo::GetCurrentStepNumber() const {
    const int screensBefore = isOnFinalPage ? carousel->TotalSlides() : carousel->CurrentSlideIndex();
    return screensBefore + 1;
}
std::string FtueFlowControllerOnePointTwo::GetCurrentScreenName() const {
    if (!isOnFinalPage) return carousel->CurrentSlideAnalyticName();
    return IsFirstTime ? "c_reading_plan" : "setup_complete_1";
}
