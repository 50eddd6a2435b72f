// FtueFlowControllerAb: the default onboarding flow for new families, unless the remote settings choose the
// other one. It asks about the child, shows the profile being created, then offers the sign-up.
#pragma once

#include "app/onboarding/FtueFlowControllerBase.h"

// The questions (ChildSetup) are followed by four full pages: bars that fill up (Personalizing), the finished
// profile (Confirm), the child's first book (SettingUp) and a certificate (ReadingCertificate). The last
// slides, with the sign-up, are Finalize.
ENUM(FtueStepAb, None, ChildSetup, Personalizing, Confirm, SettingUp, Finalize, ReadingCertificate)

class FtueCarouselViewChildSetupAb;
class FtueCarouselViewFinalizeAb;

class FtueFlowControllerAb : public FtueFlowControllerBase {
public:
    using FtueFlowControllerBase::FtueFlowControllerBase;

    Ref<FtueCarouselViewBase> ActiveCarousel() const override;
    void ConfigureCommitmentPact(bool showCommitmentPact) override;
    // In this flow, both pages are slides. When one is requested, it's the next slide.
    void GotoTestimonialPage() override { HandleContinueButtonPressed(); }
    void GotoCommitmentPactPage() override { HandleContinueButtonPressed(); }

protected:
    void InstantiateViews() override;
    void RegisterEventListeners() override;
    Ref<FtueCarouselViewChildSetup> ChildSlides() const override;
    void HandleContinueButtonPressed() override;
    float Progress() const override;
    bool CanGoBack() const override;
    bool ShowsTopBar() const override;
    bool ShowsProgressBar() const override;
    int GetCurrentStepNumber() const override;
    std::string GetCurrentScreenName() const override;

private:
    Task<> LeaveChildSetup();
    Task<> Show(FtueStepAb next, Held<UIView> page);

    FtueStepAb step = FtueStepAb::ChildSetup;
    Held<FtueCarouselViewChildSetupAb> childSetupCarousel;
    Held<FtueCarouselViewFinalizeAb> finalizeCarousel;
    Held<FtuePagePersonalizing> personalizingPage;
    Held<FtueCompletionPage> firstBookPage, readingCertificatePage;
};
