// OLD_FtueFlowController: onboarding from the app's early years: a welcome with slides to swipe, a few
// questions about the child, and the email address.
#pragma once

#include "app/onboarding/FtueFlowControllerBase.h"
#include "older/onboarding/FtueCarouselsOlder.h"

ENUM(FtueStep, None, Welcome, ChildSetup, SettingUp, Confirm, EmailEntry)

class OLD_FtueFlowController : public FtueFlowControllerBase {
public:
    using FtueFlowControllerBase::FtueFlowControllerBase;

    Ref<FtueCarouselViewBase> ActiveCarousel() const override;
    void GotoTestimonialPage() override { ShowNextSlide(); }

protected:
    void InstantiateViews() override;
    void RegisterEventListeners() override;
    Ref<FtueCarouselViewChildSetup> ChildSlides() const override { return childSetupCarousel.Get(); }
    void HandleContinueButtonPressed() override;
    float Progress() const override;
    bool CanGoBack() const override { return ShowsTopBar() && !hasLeftSlides; }
    bool ShowsTopBar() const override;
    bool ShowsProgressBar() const override { return ShowsTopBar(); }
    int GetCurrentStepNumber() const override;
    std::string GetCurrentScreenName() const override;

private:
    void ShowChildSetup();
    Task<> LeaveWelcome();
    Task<> LeaveChildSetup();
    void AskForEmail();

    FtueStep step = FtueStep::Welcome;
    Held<FtueCarouselViewWelcome> welcomeCarousel;
    Held<Older::FtueCarouselViewChildSetup> childSetupCarousel;
    Held<FtueCarouselViewEmail> emailCarousel;
    Held<FtuePageSettingUp> setupPage;
};
