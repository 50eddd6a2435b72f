// FtueCarouselViewOnePointTwo: the slides for FtueFlowControllerOnePointTwo. What they say depends on the
// family's answers.
#pragma once

#include "app/onboarding/DynamicSlides.h"
#include "app/onboarding/FtueCarouselViewChildSetup.h"

class FtuePageEmailEntry;
class FtuePageGenderSelect;
class FtuePageReadingMethodSelect;

class FtueCarouselViewOnePointTwo : public FtueCarouselViewChildSetup {
public:
    FtueCarouselViewOnePointTwo(Held<Element> topElement, const FtueChildModel& familyAnswers,
                                Asset<FtueResponsePageDataSO> responses);

    void RemovePagesForAddingChild() override;
    void ShowEmailSkipButton();

    // Some slides have no back button, and the last ones have no progress bar.
    bool ShouldHideBackButton() const;
    bool ShouldHideProgressBar() const;
    bool IsPersonalizing() const { return ActiveSlide() == personalizingPage; }

protected:
    void BuildCarouselItems() override;
    void RegisterButtonCallbacks() override;

private:
    void SetLearningStartedResponse(LearningStartedQuestion answer);
    void SetReply(const Ref<FtuePageDynamicResponse>& page, FtueResponseSlideType type);
    bool IsActive(std::initializer_list<Ref<CarouselItemFtue>> pages) const;

    const Asset<FtueResponsePageDataSO> responsePages;
    Ref<CarouselItemFtue> childAgePage, learningStartedPage, readingStagePage, personalizingPage, avatarPage;
    Ref<FtuePageGenderSelect> genderPage;
    // The first two respond to the answer about the child's reading stage.
    Ref<FtuePageDynamicResponse> dynamicResponseOne, dynamicResponseTwo, learningMethodReply,
        mainChallengeReply, stayEngagedReply, certificatePage;
    Ref<FtuePageInGoodHands> inGoodHandsPage;
    Ref<FtuePageReadingMethodSelect> readingMethodPage;
    Ref<FtuePageEmailEntry> emailPage;
};
