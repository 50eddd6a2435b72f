// FtueCarouselViewChildSetup: the slides that all onboarding flows share: the child's name and, only if
// needed, the class code.
#pragma once

#include "app/onboarding/FtueCarouselViewBase.h"

class FtuePageNameEntry;

class FtueCarouselViewChildSetup : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;

    // For families who add another child: removes the pages that only new families need.
    virtual void RemovePagesForAddingChild() = 0;
    float ProgressPercentage() const override; // counts only the questions
    void SkipToChildName();

protected:
    void RegisterButtonCallbacks() override;
    void AddClassJoinCodeSlides(const char* entryAnalyticName, const char* responseAnalyticName);

    Ref<CarouselItemFtue> introductionPage; // asks new families if they have a code
    Ref<CarouselItemFtue> classJoinCodeSelectPage, classJoinCodeEntryPage, classJoinCodeResponsePage;
    Ref<FtuePageNameEntry> childNamePage;
    int initialPagesOmittedFromProgress = 1; // the first page doesn't ask anything

private:
    void SetGivenClassJoinCode(bool wasGiven); // whether a teacher gave the family a code
    void SetClassJoinCode(); // continues to the reply once the server has confirmed the code
};
