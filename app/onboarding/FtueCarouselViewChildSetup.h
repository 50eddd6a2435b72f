// FtueCarouselViewChildSetup: the slides that all onboarding flows share: the child's name and, only if
// needed, the class code.
#pragma once

#include "app/onboarding/FtueCarouselViewBase.h"

class FtuePageNameEntry;

class FtueCarouselViewChildSetup : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;

    // Keeps only the questions that apply when a family adds another child.
    virtual void RemovePagesForAddingChild() = 0;
    float ProgressPercentage() const override; // counts only the questions
    void ShowChildName();

protected:
    void RegisterButtonCallbacks() override;
    void AddClassJoinCodeSlides(const char* entryAnalyticName, const char* responseAnalyticName);

    Ref<CarouselItemFtue> introductionPage; // asks new families if they have a code
    Ref<CarouselItemFtue> classJoinCodeSelectPage, classJoinCodeEntryPage, classJoinCodeResponsePage;
    Ref<FtuePageNameEntry> childNamePage;
    int initialPagesOmittedFromProgress = 1;

private:
    void SetGivenClassJoinCode(bool wasGiven);
    void SetClassJoinCode();
};
