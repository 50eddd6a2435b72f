#include "app/onboarding/FtueCarouselViewChildSetup.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/QuestionSlides.h"

void FtueCarouselViewChildSetup::AddClassJoinCodeSlides(const char* entryAnalyticName,
                                                        const char* responseAnalyticName) {
    classJoinCodeSelectPage =
        AddSlide<FtuePageClassJoinCodeSelect>("SlideClassJoinCodeSelect", "teacher_gave_join_code");
    HideCarouselItem(classJoinCodeSelectPage);
    classJoinCodeEntryPage =
        AddSlide<FtuePageClassJoinCodeEntry>("SlideClassJoinCodeEntry", entryAnalyticName);
    classJoinCodeResponsePage = AddSlide("SlideInGoodHandsClassCode", responseAnalyticName);
}

void FtueCarouselViewChildSetup::ShowChildName() { ShowSlide(IndexOf(childNamePage), /*skipToSlide*/ true); }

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
        const auto& questionPage = introductionPage ? introductionPage : classJoinCodeSelectPage;
        ShowCarouselItemAfter(classJoinCodeEntryPage, questionPage);
    } else {
        HideCarouselItem(classJoinCodeEntryPage);
        HideCarouselItem(classJoinCodeResponsePage);
    }
}

void FtueCarouselViewChildSetup::SetClassJoinCode() {
    ShowCarouselItemAfter(classJoinCodeResponsePage, classJoinCodeEntryPage);
    FtueEvents::ContinueButtonPressed();
}
