#include "app/onboarding/FtueFlowControllerAb.h"

#include "app/onboarding/FtueCarouselsAb.h"
#include "app/qvui/events/FtueEvents.h"

using enum FtueStepAb;

void FtueFlowControllerAb::InstantiateViews() {
    FtueFlowControllerBase::InstantiateViews();
    childSetupCarousel = Make<FtueCarouselViewChildSetupAb>(RootElement->Q("SetupCarousel"), answers);
    finalizeCarousel =
        Make<FtueCarouselViewFinalizeAb>(RootElement->Q("FinalizeCarousel"), answers, /*hideOnAwake*/ true);
    personalizingPage = Make<FtuePagePersonalizing>(RootElement->Q("Personalizing"), /*hideOnAwake*/ true);
    // In this flow, the element "SettingUpProfile" shows the child's first book.
    firstBookPage =
        Make<FtueCompletionPage>(RootElement->Q("SettingUpProfile"), FtueEvents::FirstBookComplete);
    readingCertificatePage = Make<FtueCompletionPage>(RootElement->Q("ReadingCertificate"),
                                                      FtueEvents::ReadingCertificateComplete);
    childSetupCarousel->ShowSlide(0, /*skipToSlide*/ true);
}

void FtueFlowControllerAb::RegisterEventListeners() {
    FtueFlowControllerBase::RegisterEventListeners();
    FtueEvents::ConfirmComplete.Add(*this, [this] {
        if (IsFirstTime)
            Begin(Show(SettingUp, firstBookPage));
        else
            AddChild();
    });
    FtueEvents::FirstBookComplete.Add(*this,
                                      [this] { Begin(Show(ReadingCertificate, readingCertificatePage)); });
    FtueEvents::CommitmentPactLockedIn.Add(*this, [this] { topBar->Hide(); });
    FtueEvents::ReadingCertificateComplete.Add(*this, [this] {
        step = Finalize;
        Begin(ShowLastSlides(finalizeCarousel, /*previousSlides*/ childSetupCarousel));
    });
}

Ref<FtueCarouselViewChildSetup> FtueFlowControllerAb::ChildSlides() const { return childSetupCarousel.Get(); }

void FtueFlowControllerAb::ConfigureCommitmentPact(bool showCommitmentPact) {
    finalizeCarousel->ConfigureCommitmentPact(showCommitmentPact);
}

// --- Moving forward ---

void FtueFlowControllerAb::HandleContinueButtonPressed() {
    // The pages between the two carousels have events of their own. So a tap that's reported here meanwhile
    // is a second one on the last question's button.
    const bool isBetweenCarousels = hasLeftSlides && step != Finalize;
    if (isBetweenCarousels) return;
    if (step == ChildSetup && !childSetupCarousel->HasMoreSlides())
        Begin(LeaveChildSetup());
    else
        ShowNextSlide();
}

Task<> FtueFlowControllerAb::LeaveChildSetup() {
    co_await LeaveSlides();
    if (IsFirstTime) {
        co_await Show(Personalizing, personalizingPage);
        co_await personalizingPage->RunSetupAnimation();
    }
    co_await Show(Confirm, confirmPage);
    Celebrate(0.2f);
}

Task<> FtueFlowControllerAb::Show(FtueStepAb next, Held<UIView> page) {
    step = next;
    co_await ShowCompletionPage(page);
}

// --- The top bar ---

Ref<FtueCarouselViewBase> FtueFlowControllerAb::ActiveCarousel() const {
    if (step == ChildSetup) return childSetupCarousel.Get();
    return finalizeCarousel.Get();
}

float FtueFlowControllerAb::Progress() const {
    const int questions = childSetupCarousel->TotalSlides();
    if (!IsFirstTime) return float(QuestionsDone()) / float(questions);

    // The bar is full as soon as the last slide appears.
    const int slides = questions + finalizeCarousel->TotalSlides() - 1;
    const int slidesDone =
        step == Finalize ? questions + finalizeCarousel->CurrentSlideIndex() : QuestionsDone();
    return float(slidesDone) / float(slides);
}

bool FtueFlowControllerAb::CanGoBack() const {
    if (step == Finalize)
        return finalizeCarousel->CurrentSlideIndex() > 0 && finalizeCarousel->HasMoreSlides();
    if (hasLeftSlides) return false;
    // When adding a child, going back from the first slide cancels.
    return !IsFirstTime || childSetupCarousel->CurrentSlideIndex() > 0;
}

bool FtueFlowControllerAb::ShowsTopBar() const {
    return step == Finalize || !IsFirstTime || childSetupCarousel->CurrentSlideIndex() > 0;
}

bool FtueFlowControllerAb::ShowsProgressBar() const { return !finalizeCarousel->IsOnCommitmentPactPage(); }

// --- Analytics ---

int FtueFlowControllerAb::GetCurrentStepNumber() const {
    const int questions = childSetupCarousel->TotalSlides();
    switch (step) {
    case ChildSetup:
        return childSetupCarousel->CurrentSlideIndex() + 1;
    case Personalizing:
        return questions + 1;
    case Confirm:
        return questions + 2;
    case SettingUp:
        return questions + 3;
    case ReadingCertificate:
        return questions + 4;
    case Finalize:
        // The first of the final slides has the same number as the certificate.
        return questions + finalizeCarousel->CurrentSlideIndex() + 4;
    case None:
        break;
    }
    return 0;
}

std::string FtueFlowControllerAb::GetCurrentScreenName() const {
    switch (step) {
    case Personalizing:
        return "setup";
    case Confirm:
        return "setup_complete_1";
    case SettingUp:
        return "setup_complete_2";
    case ReadingCertificate:
        return "setup_complete_3";
    default:
        return ActiveCarousel()->CurrentSlideAnalyticName();
    }
}
