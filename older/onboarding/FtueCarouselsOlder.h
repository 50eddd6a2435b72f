// The three sets of slides in OLD_FtueFlowController: a welcome, questions about the child, and the email
// address.
#pragma once

#include "app/onboarding/FtueCarouselViewChildSetup.h"
#include "app/onboarding/FtueChrome.h"
#include "app/qvui/CarouselSwipe.h"

// Slides can be changed by swiping or using the dots.
class FtueCarouselViewWelcome : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;
    void ShowSlide(int index, bool skipToSlide) override;

protected:
    void BuildCarouselItems() override;
    void RegisterButtonCallbacks() override;

private:
    Held<CarouselSwipe> swipe;
    Held<FtueBottomDotsView> bottomDotsView;
};

namespace Older {
class FtueCarouselViewChildSetup : public ::FtueCarouselViewChildSetup {
public:
    using ::FtueCarouselViewChildSetup::FtueCarouselViewChildSetup;
    void RemovePagesForAddingChild() override;

protected:
    void BuildCarouselItems() override;

private:
    Ref<CarouselItemFtue> agePage, avatarPage, genderPage;
};
} // namespace Older

class FtueCarouselViewEmail : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;

protected:
    void BuildCarouselItems() override;
};
