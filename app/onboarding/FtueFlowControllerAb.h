// FtueFlowControllerAb: the way that new families go, unless the remote settings send them another one. The
// questions about the child, the pages that make its profile, then the sign-up.
#pragma once

#include "app/onboarding/FtueFlowControllerBase.h"

// In the order of their numbers in reports; the certificate comes before the last slides.
ENUM(FtueStepAb, None, ChildSetup, Personalizing, Confirm, SettingUp, Finalize, ReadingCertificate)

class FtueCarouselViewChildSetupAb;
class FtueCarouselViewFinalizeAb;

class FtueFlowControllerAb : public FtueFlowControllerBase {
public:
    using FtueFlowControllerBase::FtueFlowControllerBase;

    Ref<FtueCarouselViewBase> ActiveCarousel() const override;
    void ConfigureCommitmentPact(bool showCommitmentPact) override;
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
