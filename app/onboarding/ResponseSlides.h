// Slides that tell families about the app.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"

// The first page, where existing families can log in.
class FtuePageGetStartedAb : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

// An introduction with two buttons, which continue with or without a class code.
class FtuePageLearnAboutTeam : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;
};

// Shows something to read while a bar fills, then advances by itself.
class FtuePageTestimonialAutoAdvance : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;
    void ItemCameIntoView() override;

private:
    Task<> Run();
    TaskHandle running;
};
