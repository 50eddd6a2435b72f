// The two carousels of FtueFlowControllerAb: the questions, and the slides that lead to an account.
#pragma once

#include "app/onboarding/FtueCarouselViewChildSetup.h"
#include "app/onboarding/FtueQuestions.h"

class FtueCarouselViewChildSetupAb : public FtueCarouselViewChildSetup {
public:
    using FtueCarouselViewChildSetup::FtueCarouselViewChildSetup;
    void RemovePagesForAddingChild() override;

protected:
    void BuildCarouselItems() override;
    void RegisterButtonCallbacks() override;

private:
    void SetLearningInSchoolResponse(LearningAtSchoolQuestion answer);

    Ref<CarouselItemFtue> childAgePage, genderPage, avatarPage, learningInSchoolPage, readingMethodPage;
};

class FtueCarouselViewFinalizeAb : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;

    void ConfigureCommitmentPact(bool showCommitmentPact); // shows or hides the last slide
    bool IsOnCommitmentPactPage() const { return ActiveSlide() == commitmentPactPage; }

protected:
    void BuildCarouselItems() override;

private:
    Ref<CarouselItemFtue> commitmentPactPage;
};
