#include "app/onboarding/FtueCarouselViewChildSetup.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/QuestionSlides.h"

void FtueCarouselViewChildSetup::AddClassJoinCodeSlides(const char* entryAnalyticName,
                                                        const char* responseAnalyticName) {
    classJoinCodeSelectPage =
        AddSlide<FtuePageClassJoinCodeSelect>("SlideClassJoinCodeSelect", "teacher_gave_join_code");
    HideCarouselItem(classJoinCodeSelectPage); // only families who add another child see this question
    classJoinCodeEntryPage =
        AddSlide<FtuePageClassJoinCodeEntry>("SlideClassJoinCodeEntry", entryAnalyticName);
    classJoinCodeResponsePage = AddSlide("SlideInGoodHandsClassCode", responseAnalyticName);
}

void FtueCarouselViewChildSetup::SkipToChildName() {
    ShowSlide(IndexOf(childNamePage), /*skipToSlide*/ true);
}

float FtueCarouselViewChildSetup::ProgressPercentage() const {
    const int slidesDone = CurrentSlideIndex() - initialPagesOmittedFromProgress;
    const int slides = TotalSlides() - initialPagesOmittedFromProgress;
    return float(slidesDone) / float(slides);
}

void FtueCarouselViewChildSetup::RegisterButtonCallbacks() {
    FtueEvents::ClassJoinCodeProvidedSet.Add(*this,
                                             [this](bool wasGiven) { SetGivenClassJoinCode(wasGiven); });
    FtueEvents::ClassJoinCodeConfirmed.Add(*this, [this] { SetClassJoinCode(); });
    FtueEvents::ClassJoinCodeSkipped.Add(*this, [this] { HideCarouselItem(classJoinCodeResponsePage); });
}

void FtueCarouselViewChildSetup::SetGivenClassJoinCode(bool wasGiven) {
    if (wasGiven) {
        // When a family adds another child, there's no introduction.
        const auto& askingPage = introductionPage ? introductionPage : classJoinCodeSelectPage;
        ShowCarouselItemAfter(classJoinCodeEntryPage, askingPage);
    } else {
        HideCarouselItem(classJoinCodeEntryPage);
        HideCarouselItem(classJoinCodeResponsePage);
    }
}

void FtueCarouselViewChildSetup::SetClassJoinCode() {
    ShowCarouselItemAfter(classJoinCodeResponsePage, classJoinCodeEntryPage);
    FtueEvents::ContinueButtonPressed();
}
