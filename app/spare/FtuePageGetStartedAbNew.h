// FtuePageGetStartedAbNew: a first onboarding page with an intro: a bar fills, an invitation appears, and the
// questions start automatically.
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
