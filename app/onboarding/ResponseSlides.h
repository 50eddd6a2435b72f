// Slides that tell about the app, and lead on.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"

// The first page, also for whoever has been here before.
class FtuePageGetStartedAb : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

// Leads on, with or without the code of a class.
class FtuePageLearnAboutTeam : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;
};

// Something to read while a bar fills; then it goes on by itself.
class FtuePageTestimonialAutoAdvance : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;
    void ItemCameIntoView() override;

private:
    Task<> Run();
    TaskHandle running;
};
