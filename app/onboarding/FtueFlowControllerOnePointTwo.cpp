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
        if (!IsFirstTime) AddChild();
    });
    FtueEvents::LessonsPerWeekSelected.Add(
        *this, [this](const auto& lessons) { readingPlanPage->SetEstimatedCompletion(lessons.answer); });
    FtueEvents::FinishChildNameSuccess.Add(*this, [this] { Begin(Finalize(readingPlanPage)); });
}

void FtueFlowControllerOnePointTwo::SetupForFinishingChildName(
    std::optional<LessonsPerWeekQuestion> lessonsPerWeek) {
    carousel->ShowChildName();
    topBar->ShowInstantly();
    UpdateChrome();
    readingPlanPage->SetEstimatedCompletion(lessonsPerWeek.value_or(LessonsPerWeekQuestion::TwoToThree));
}

// --- Moving forward ---

void FtueFlowControllerOnePointTwo::HandleContinueButtonPressed() {
    if (isFinalizing) { // the button below the reading plan, which comes last
        FtueEvents::FtueComplete();
        return FtueEvents::AudioRequested(UIAudioManagerClip::NavigateForward, 1);
    }
    if (carousel->HasMoreSlides()) return ShowNextSlide(1);
    if (IsFirstTime) {
        hasLeftSlides = true;
        UpdateChrome();
        FtueEvents::AttemptFinishChildName(); // after an error, another tap tries again
    } else if (!hasLeftSlides) {
        Begin(ConfirmChild());
    }
}

Task<> FtueFlowControllerOnePointTwo::ConfirmChild() {
    co_await LeaveSlides();
    co_await Finalize(confirmPage);
    Celebrate(1);
}

Task<> FtueFlowControllerOnePointTwo::Finalize(Held<UIView> page) {
    isFinalizing = true;
    co_await ShowCompletionPage(page);
}

// --- The top bar ---

float FtueFlowControllerOnePointTwo::Progress() const {
    // For new families, the bar is full as soon as the last slide appears.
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
    const int screensBefore = isFinalizing ? carousel->TotalSlides() : carousel->CurrentSlideIndex();
    return screensBefore + 1;
}
std::string FtueFlowControllerOnePointTwo::GetCurrentScreenName() const {
    if (!isFinalizing) return carousel->CurrentSlideAnalyticName();
    return IsFirstTime ? "c_reading_plan" : "setup_complete_1";
}
