// FtuePageGetStartedAbNew: a first page of onboarding with an intro: a bar fills, an invitation appears, and
// the questions begin by themselves.
#pragma once

#include "app/onboarding/ResponseSlides.h"

class FtuePageGetStartedAbNew : public FtuePageGetStartedAb {
public:
    using FtuePageGetStartedAb::FtuePageGetStartedAb;
    void ItemCameIntoView() override;
    void CancelIntroAnimation() { intro.Stop(); }

private:
    Task<> PlayIntro();
    TaskHandle intro;
};
