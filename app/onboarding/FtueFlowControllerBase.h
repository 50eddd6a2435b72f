// FtueFlowControllerBase: a way through onboarding, from the first question to the end. It moves the slides,
// keeps the bar above them in step, and tells the family what goes wrong.
#pragma once

#include "app/onboarding/CompletionPages.h"
#include "app/onboarding/FtueCarouselViewBase.h"
#include "app/onboarding/FtueChrome.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/UIController.h"

class FtueCarouselViewChildSetup;

class FtueFlowControllerBase : public UIController {
public:
    FtueFlowControllerBase(Held<Element> rootElement, const FtueChildModel& ofFamily, bool firstTime)
        : UIController(std::move(rootElement)), family(ofFamily), IsFirstTime(firstTime) {}

    void SetFullscreenRenderTextures(const std::shared_ptr<RenderTexture>& stars,
                                     const std::shared_ptr<RenderTexture>& confetti);
    void DoInitialFade() { TransitionWhite->FadeOut().Forget(); }
    void ForceHideBackButton() { BackButton->Hide(); } // until the next slide or refusal
    void HandleDeviceRotated() { ActiveCarousel()->HandleDeviceRotated(); }

    virtual Ref<FtueCarouselViewBase> ActiveCarousel() const = 0;
    // Whether there is more to ask once the family has an account.
    virtual bool ContinueFlowAfterSignup() const { return false; }
    // The slides behind the sign-up: what other families say, then a promise to read together, if it is
    // wanted. Today no family reaches them, since the sign-up leads to the placement assessment.
    virtual void ConfigureCommitmentPact(bool /*showCommitmentPact*/) {}
    virtual void GotoTestimonialPage() {}
    virtual void GotoCommitmentPactPage() {}
    // For an account that was made on the web and has no child yet.
    void GotoWebAccountFlow();

    // --- Dialogs. What waits for the server takes taps again, at the latest once they are closed ---

    void ShowDialog(DialogDataModel model);
    void ShowError(const std::string& errorText);
    void ShowDuplicateAccountError(const std::string& errorText, ButtonPressedHandler logIn);
    void WarnHasTeacherAccount();
    void WarnNoNetworkConnection();
    void AddChildFailedError(const std::string& errorText, ButtonPressedHandler afterwards);
    // After a sign-up without an address. Without a text, the network is to blame.
    void OfferToTryAgain(const std::string& errorText, ButtonPressedHandler tryAgain);
    // The server refuses nothing but the code of a class.
    void OfferToGoOnWithoutCode(const std::string& reason, ButtonPressedHandler goOn);

protected:
    void Initialize() override;
    void InstantiateViews() override;
    virtual void RegisterEventListeners();
    virtual Ref<FtueCarouselViewChildSetup> ChildSlides() const = 0; // with the questions about the child
    virtual void HandleContinueButtonPressed() = 0;
    void ShowNextSlide(float volume = 0.7f);
    Task<> LeaveSlides(); // ends once the bar above them is full
    // Ends with this flow, since the family's answers, which it reads, are gone by then.
    void Begin(Task<> way) { std::move(way).BindTo(*this).Forget(); }

    // How the bar above the slides stands.
    virtual float Progress() const = 0; // 1 is a full bar
    virtual bool CanGoBack() const = 0;
    virtual bool ShowsTopBar() const = 0;
    virtual bool ShowsProgressBar() const = 0;
    virtual void UpdateChrome();

    // Screens by number and name, as they are reported.
    virtual int GetCurrentStepNumber() const = 0;
    virtual std::string GetCurrentScreenName() const = 0;
    void RequestAnalytics();

    Task<> ShowCompletionPage(Held<UIView> page); // in the place of the one before, or of the slides
    Task<> ShowSlidesAgain();
    Task<> ShowLastSlides(Held<FtueCarouselViewBase> last, Held<FtueCarouselViewBase> before);
    void Celebrate(float volume);
    void AddChild();

    const FtueChildModel& family;
    const bool IsFirstTime; // false: a known family adds another child
    Held<FtueTopBar> topBar;
    Held<FtueProgressBar> progressBar;
    Held<FtuePageConfirm> confirmPage;
    bool hasLeftSlides = false; // the button of the last slide was tapped

private:
    void SetupForAddingChild();
    void HandleBackButtonClicked();

    Held<FtueBackgroundGroupView> ProfileCreation, ProfileCompletion, TransitionDark, TransitionWhite;
    Held<FtueCarouselButton> BackButton;
    Held<FtueCarouselExitButton> ExitButton;
    Held<FtueFullscreenParticleView> StarParticles, ConfettiParticles;
    Held<FtueSafeAreaTopChecker> profileCreationSafeArea;
    Held<Dialog> dialog;
    Held<UIView> completionPage; // the one in view, after the slides
};
