// FtueCarouselViewChildSetup: what the ways through onboarding have in common: the slides about the code of
// a class, which come only when they are wanted, and the child's name.
#pragma once

#include "app/onboarding/FtueCarouselViewBase.h"

class FtuePageNameEntry;

class FtueCarouselViewChildSetup : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;

    // Another child of a family that is known already: only what concerns the child is asked.
    virtual void RemovePagesForAddingChild() = 0;
    float ProgressPercentage() const override; // of the questions
    void ShowChildName();

protected:
    void RegisterButtonCallbacks() override;
    void AddClassJoinCodeSlides(const char* entryAnalyticName, const char* responseAnalyticName);

    Ref<CarouselItemFtue> introductionPage; // asks new families whether they have a code
    Ref<CarouselItemFtue> classJoinCodeSelectPage, classJoinCodeEntryPage, classJoinCodeResponsePage;
    Ref<FtuePageNameEntry> childNamePage;
    int initialPagesOmittedFromProgress = 1;

private:
    void SetGivenClassJoinCode(bool wasGiven);
    void SetClassJoinCode();
};
