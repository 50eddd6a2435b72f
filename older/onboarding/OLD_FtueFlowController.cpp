#include "older/onboarding/OLD_FtueFlowController.h"

#include "app/canvas_widgets/UIAudioManager.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/user/TemporaryDataPersistence.h"

using enum FtueStep;

void OLD_FtueFlowController::InstantiateViews() {
    FtueFlowControllerBase::InstantiateViews();
    welcomeCarousel = Make<FtueCarouselViewWelcome>(RootElement->Q("WelcomeCarousel"), answers, true);
    childSetupCarousel =
        Make<Older::FtueCarouselViewChildSetup>(RootElement->Q("SetupCarousel"), answers, true);
    emailCarousel = Make<FtueCarouselViewEmail>(RootElement->Q("EmailCarousel"), answers, true);
    setupPage = Make<FtuePageSettingUp>(RootElement->Q("SettingUpProfile"));
    if (!IsFirstTime || TemporaryData().WentToFtueFromLogout) return ShowChildSetup();
    welcomeCarousel->Show();
    welcomeCarousel->ShowSlide(0, true);
}

void OLD_FtueFlowController::RegisterEventListeners() {
    FtueFlowControllerBase::RegisterEventListeners();
    FtueEvents::ConfirmComplete.Add(*this, [this] {
        if (IsFirstTime)
            AskForEmail();
        else
            AddChild();
    });
}

// --- Going forward ---

void OLD_FtueFlowController::HandleContinueButtonPressed() {
    if (hasLeftSlides) return;
    if (ActiveCarousel()->HasMoreSlides()) return ShowNextSlide();
    Begin(step == Welcome ? LeaveWelcome() : LeaveChildSetup());
}

void OLD_FtueFlowController::ShowChildSetup() {
    step = ChildSetup;
    childSetupCarousel->ShowSlide(0, true);
    childSetupCarousel->FadeIn();
}

Task<> OLD_FtueFlowController::LeaveWelcome() {
    FtueEvents::AudioRequested(UIAudioManagerClip::NavigateForward, 0.7f);
    co_await welcomeCarousel->FadeOut();
    welcomeCarousel->Hide();
    ShowChildSetup();
    RequestAnalytics();
    UpdateChrome();
}

Task<> OLD_FtueFlowController::LeaveChildSetup() {
    static constexpr double SettingUpInMilliseconds = 2500;
    co_await LeaveSlides();
    if (IsFirstTime) {
        step = SettingUp;
        co_await ShowCompletionPage(setupPage);
        co_await Delay(SettingUpInMilliseconds);
        co_await setupPage->FadeOut();
    }
    step = Confirm;
    co_await ShowCompletionPage(confirmPage);
    Celebrate(0.7f);
}

void OLD_FtueFlowController::AskForEmail() {
    step = EmailEntry;
    Begin(ShowLastSlides(emailCarousel, childSetupCarousel));
}

// --- The bar above the slides ---

Ref<FtueCarouselViewBase> OLD_FtueFlowController::ActiveCarousel() const {
    if (step == Welcome) return welcomeCarousel.Get();
    if (step == EmailEntry) return emailCarousel.Get();
    return childSetupCarousel.Get();
}

float OLD_FtueFlowController::Progress() const {
    if (step != ChildSetup) return 0;
    return hasLeftSlides ? 1 : std::max(0.f, childSetupCarousel->ProgressPercentage());
}

bool OLD_FtueFlowController::ShowsTopBar() const {
    return step == ChildSetup && (childSetupCarousel->CurrentSlideIndex() > 0 || !IsFirstTime);
}

// --- Reports ---

int OLD_FtueFlowController::GetCurrentStepNumber() const {
    const int welcomeSlides = welcomeCarousel->TotalSlides();
    const int slidesBeforeSettingUp = welcomeSlides + childSetupCarousel->TotalSlides();
    switch (step) {
    case Welcome:
        return welcomeCarousel->CurrentSlideIndex() + 1;
    case ChildSetup:
        return welcomeSlides + childSetupCarousel->CurrentSlideIndex() + 1;
    case SettingUp:
        return slidesBeforeSettingUp + 1;
    case Confirm:
        return slidesBeforeSettingUp + 2;
    case EmailEntry:
        return slidesBeforeSettingUp + 2 + emailCarousel->CurrentSlideIndex() + 1;
    case None:
        break;
    }
    return 0;
}

std::string OLD_FtueFlowController::GetCurrentScreenName() const {
    if (step == SettingUp) return "setup";
    if (step == Confirm) return "setup_complete";
    return ActiveCarousel()->CurrentSlideAnalyticName();
}
