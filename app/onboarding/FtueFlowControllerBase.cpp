#include "app/onboarding/FtueFlowControllerBase.h"

#include "app/canvas_widgets/UIAudioManager.h"
#include "app/onboarding/FtueCarouselViewChildSetup.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Log.h"

void FtueFlowControllerBase::Initialize() {
    UIController::Initialize();
    RegisterEventListeners();
    if (!IsFirstTime) SetupForAddingChild();
    UpdateChrome();
    RequestAnalytics();
}

void FtueFlowControllerBase::InstantiateViews() {
    ProfileCreation = Make<FtueBackgroundGroupView>(RootElement->Q("ProfileCreation"));
    ProfileCompletion =
        Make<FtueBackgroundGroupView>(RootElement->Q("ProfileCompletion"), /*hideOnAwake*/ true);
    TransitionDark =
        Make<FtueBackgroundGroupView>(RootElement->Q("TransitionBackgroundDark"), /*hideOnAwake*/ true);
    TransitionWhite = Make<FtueBackgroundGroupView>(RootElement->Q("TransitionBackgroundWhite"));
    StarParticles = Make<FtueFullscreenParticleView>(RootElement->Q("StarParticles"));
    ConfettiParticles = Make<FtueFullscreenParticleView>(RootElement->Q("ConfettiParticles"));
    topBar = Make<FtueTopBar>(RootElement->Q("TopAppBar"));
    progressBar = Make<FtueProgressBar>(RootElement->Q("ProgressBar"));
    profileCreationSafeArea = Make<FtueSafeAreaTopChecker>(ProfileCreation->Top()->Q("SafeArea"));
    BackButton = Make<FtueCarouselButton>(RootElement->Q("ButtonIcon"), FtueEvents::BackButtonPressed);
    ExitButton = Make<FtueCarouselExitButton>(RootElement->Q("ButtonExit"), /*hideOnAwake*/ true);
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    confirmPage = Make<FtuePageConfirm>(RootElement->Q("Confirm"));
}

void FtueFlowControllerBase::RegisterEventListeners() {
    FtueEvents::ContinueButtonPressed.Add(*this, [this] { HandleContinueButtonPressed(); });
    FtueEvents::BackButtonPressed.Add(*this, [this] { HandleBackButtonClicked(); });
    FtueEvents::WebAccountLoginSuccessful.Add(*this, [this] { GotoWebAccountFlow(); });
    FtueEvents::AptitudeSurveyComplete.Add(
        *this, [this](auto&&) { confirmPage->SetReadinessText(answers.Readiness()); });
    FtueEvents::ServerError.Add(*this, [this] { UpdateChrome(); });
}

void FtueFlowControllerBase::SetupForAddingChild() {
    ChildSlides()->RemovePagesForAddingChild();
    confirmPage->SetReadinessText(ReadinessStatus::Default);
}

void FtueFlowControllerBase::GotoWebAccountFlow() {
    ChildSlides()->ShowSlide(1, /*skipToSlide*/ false); // the first one only offers to begin or to log in
    UpdateChrome();
}

void FtueFlowControllerBase::HandleBackButtonClicked() {
    if (!IsFirstTime && ActiveCarousel()->CurrentSlideIndex() == 0) return FtueEvents::AddChildCancel();
    ActiveCarousel()->ShowPreviousSlide();
    UpdateChrome();
    FtueEvents::AudioRequested(UIAudioManagerClip::NavigateBack, 0.7f);
}

void FtueFlowControllerBase::ShowNextSlide(float volume) {
    ActiveCarousel()->ShowNextSlide();
    RequestAnalytics();
    UpdateChrome();
    FtueEvents::AudioRequested(UIAudioManagerClip::NavigateForward, volume);
}

Task<> FtueFlowControllerBase::LeaveSlides() {
    hasLeftSlides = true;
    UpdateChrome();
    co_await progressBar->Filled();
}

void FtueFlowControllerBase::UpdateChrome() {
    progressBar->SetProgress(Progress());
    BackButton->SetShown(CanGoBack());
    progressBar->SetShown(ShowsProgressBar());
    topBar->SetShown(ShowsTopBar());
}

int FtueFlowControllerBase::QuestionsDone() const {
    const int slidesBefore = ChildSlides()->CurrentSlideIndex();
    return hasLeftSlides ? slidesBefore + 1 : slidesBefore;
}

void FtueFlowControllerBase::RequestAnalytics() {
    if (IsFirstTime) FtueEvents::AnalyticsRequested(GetCurrentStepNumber(), GetCurrentScreenName());
}

void FtueFlowControllerBase::SetFullscreenRenderTextures(const std::shared_ptr<RenderTexture>& stars,
                                                         const std::shared_ptr<RenderTexture>& confetti) {
    StarParticles->SetRenderTexture(stars);
    ConfettiParticles->SetRenderTexture(confetti);
}

// --- Between slides and full pages ---

Task<> FtueFlowControllerBase::ShowCompletionPage(Held<UIView> page) {
    RequestAnalytics();
    ElementExtensions::PreparePictures(*page->Top());
    co_await TransitionDark->FadeIn();
    if (shownPage) shownPage->Hide();
    shownPage = page;
    ProfileCreation->Hide();
    StarParticles->Hide();
    ConfettiParticles->Hide();
    ProfileCompletion->Show();
    FtueTexts::Personalize(page->Top(), answers);
    page->Show();
    TransitionDark->FadeOut().Forget();
}

Task<> FtueFlowControllerBase::FadeToSlides() {
    co_await TransitionWhite->FadeIn();
    ProfileCompletion->Hide();
    ConfettiParticles->Hide();
    shownPage = nullptr;
    ProfileCreation->Show();
    StarParticles->FadeIn();
    TransitionWhite->FadeOut().Forget();
}

Task<> FtueFlowControllerBase::ShowLastSlides(Held<FtueCarouselViewBase> lastSlides,
                                              Held<FtueCarouselViewBase> previousSlides) {
    RequestAnalytics(); // reports the first of the last slides, since the caller has already changed the step
    previousSlides->Hide();
    lastSlides->Show();
    lastSlides->ShowSlide(0, /*skipToSlide*/ true);
    UpdateChrome();
    co_await FadeToSlides(); // until now, a full page has covered the slides
}

void FtueFlowControllerBase::Celebrate(float volume) {
    ConfettiParticles->FadeIn();
    FtueEvents::ConfettiRequested();
    FtueEvents::AudioRequested(UIAudioManagerClip::CelebrateDecoration, volume);
}

void FtueFlowControllerBase::AddChild() {
    confirmPage->SetWaiting(true);
    FtueEvents::AddChildComplete();
}

// --- Dialogs ---

static void MakePageUsableAgain() { FtueEvents::ServerError(); }

void FtueFlowControllerBase::ShowDialog(DialogDataModel model) { dialog->Open(std::move(model)).Forget(); }

void FtueFlowControllerBase::ShowError(const std::string& errorText) {
    Log::Info("Showing error to user: {}", errorText);
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Oops!",
                .MessageText = errorText,
                .FirstButtonText = "Continue",
                .ShouldCloseAfterResponse = true});
    MakePageUsableAgain();
}

void FtueFlowControllerBase::ShowDuplicateAccountError(const std::string& errorText,
                                                       ButtonPressedHandler logIn) {
    Log::Info("Showing error to user: {}", errorText);
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Oops!",
                .MessageText = errorText,
                .FirstButtonText = "Log In",
                .FirstButtonPressedHandler = std::move(logIn),
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true});
    MakePageUsableAgain();
}

void FtueFlowControllerBase::WarnHasTeacherAccount() {
    ShowDialog({.Character = DialogCharacter::Dad,
                .Title = "No Parent account found",
                .MessageText = "There is currently only a Teacher account connected to this email address.",
                .FirstButtonText = "Use my Teacher account",
                .FirstButtonPressedHandler =
                    [] {
                        MakePageUsableAgain();
                        FtueEvents::SendToLoginWithEmailAsTeacher();
                    },
                .SecondButtonText = "Create Parent account",
                .SecondButtonPressedHandler =
                    [] {
                        Log::Info("Requesting override");
                        FtueEvents::OverrideTeacherAccount();
                    },
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = MakePageUsableAgain});
}

void FtueFlowControllerBase::WarnNoNetworkConnection() {
    ShowDialog(DialogDataModel::NoNetworkConnection(MakePageUsableAgain));
}

void FtueFlowControllerBase::AddChildFailedError(const std::string& errorText,
                                                 ButtonPressedHandler afterwards) {
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Oops!",
                .MessageText = errorText,
                .FirstButtonText = "Go Back",
                .FirstButtonPressedHandler = afterwards,
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = afterwards});
}

void FtueFlowControllerBase::OfferToTryAgain(const std::string& errorText, ButtonPressedHandler tryAgain) {
    DialogDataModel warning = DialogDataModel::NoNetworkConnection(std::move(tryAgain));
    warning.MessageText = errorText;
    warning.CloseButtonPressedHandler = MakePageUsableAgain;
    ShowDialog(std::move(warning));
}

void FtueFlowControllerBase::OfferToGoOnWithoutCode(const std::string& reason, ButtonPressedHandler goOn) {
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Oops!",
                .MessageText = reason,
                .FirstButtonText = "Continue without a code",
                .FirstButtonPressedHandler = std::move(goOn),
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = MakePageUsableAgain});
}
