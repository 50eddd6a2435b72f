// FtueFlowControllerBase: an onboarding flow, from the first question to the end. It moves the slides, keeps
// the top bar in sync and tells the family about errors.
#pragma once

#include "app/onboarding/CompletionPages.h"
#include "app/onboarding/FtueCarouselViewBase.h"
#include "app/onboarding/FtueChrome.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/UIController.h"

class FtueCarouselViewChildSetup;

class FtueFlowControllerBase : public UIController {
public:
    FtueFlowControllerBase(Held<Element> rootElement, const FtueChildModel& familyAnswers, bool firstTime)
        : UIController(std::move(rootElement)), answers(familyAnswers), IsFirstTime(firstTime) {}

    void SetFullscreenRenderTextures(const std::shared_ptr<RenderTexture>& stars,
                                     const std::shared_ptr<RenderTexture>& confetti);
    void DoInitialFade() { TransitionWhite->FadeOut().Forget(); }
    void ForceHideBackButton() { BackButton->Hide(); } // until the next slide or error
    void HandleDeviceRotated() { ActiveCarousel()->HandleDeviceRotated(); }

    virtual Ref<FtueCarouselViewBase> ActiveCarousel() const = 0;
    // Whether there are more questions after the sign-up.
    virtual bool ContinueFlowAfterSignup() const { return false; }
    // The slides after the sign-up: testimonials, then an optional promise to read together. No family sees
    // them at the moment, because the sign-up leads to the placement assessment.
    virtual void ConfigureCommitmentPact(bool /*showCommitmentPact*/) {}
    virtual void GotoTestimonialPage() {}
    virtual void GotoCommitmentPactPage() {}
    // For accounts that were created on the web and have no child yet.
    void GotoWebAccountFlow();

    // --- Dialogs. After one is dismissed, the page no longer waits for the server, or onboarding ends ---

    void ShowDialog(DialogDataModel model);
    void ShowError(const std::string& errorText);
    void ShowDuplicateAccountError(const std::string& errorText, ButtonPressedHandler logIn);
    void WarnHasTeacherAccount();
    void WarnNoNetworkConnection();
    void AddChildFailedError(const std::string& errorText, ButtonPressedHandler afterwards);
    // For a failed sign-up without an email address.
    void OfferToTryAgain(const std::string& errorText, ButtonPressedHandler tryAgain);
    // For when the server rejects only the class code.
    void OfferToGoOnWithoutCode(const std::string& reason, ButtonPressedHandler goOn);

protected:
    void Initialize() override;
    void InstantiateViews() override;
    virtual void RegisterEventListeners();
    virtual Ref<FtueCarouselViewChildSetup> ChildSlides() const = 0; // the questions about the child
    virtual void HandleContinueButtonPressed() = 0;
    void ShowNextSlide(float volume = 0.7f);
    Task<> LeaveSlides(); // ends once the progress bar is full
    // Stops the task when this flow ends, since the family's answers it reads are gone by then.
    void Begin(Task<> task) { std::move(task).BindTo(*this).Forget(); }

    // The state of the top bar.
    virtual float Progress() const = 0; // from 0 to 1
    int QuestionsDone() const;          // counts slides, including the last one once its button was tapped
    virtual bool CanGoBack() const = 0;
    virtual bool ShowsTopBar() const = 0;
    virtual bool ShowsProgressBar() const = 0;
    virtual void UpdateChrome();

    // The current screen's number and name in reports.
    virtual int GetCurrentStepNumber() const = 0;
    virtual std::string GetCurrentScreenName() const = 0;
    void RequestAnalytics(); // reports the current screen

    Task<> ShowCompletionPage(Held<UIView> page); // replaces the previous page or the slides
    Task<> FadeToSlides();                        // leaves the full page
    // Leaves the full page for another carousel.
    Task<> ShowLastSlides(Held<FtueCarouselViewBase> lastSlides, Held<FtueCarouselViewBase> previousSlides);
    void Celebrate(float volume);
    void AddChild(); // asks FtueSignup to add the child to the family's account

    const FtueChildModel& answers;
    const bool IsFirstTime; // false if an existing family is adding a child
    Held<FtueTopBar> topBar;
    Held<FtueProgressBar> progressBar;
    Held<FtuePageConfirm> confirmPage;
    bool hasLeftSlides = false; // the last slide's button was tapped

private:
    void SetupForAddingChild();
    void HandleBackButtonClicked();

    // The slides, the full pages, and the covers between them: dark before full pages, white before slides.
    Held<FtueBackgroundGroupView> ProfileCreation, ProfileCompletion, TransitionDark, TransitionWhite;
    Held<FtueCarouselButton> BackButton;
    Held<FtueCarouselExitButton> ExitButton;
    Held<FtueFullscreenParticleView> StarParticles, ConfettiParticles;
    Held<FtueSafeAreaTopChecker> profileCreationSafeArea;
    Held<Dialog> dialog;
    Held<UIView> shownPage; // the full page in view, if any
};
