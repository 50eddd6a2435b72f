// UIBookOnboarding: a hand that shows what to do on a page, shortly after the page has opened.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class UIBookOnboarding : public Script {
public:
    void ActivateOnboarding(); // only works once

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double OnboardingDelay = 1; // in seconds

    void ActivateBookPageMsg();
    void DeactivateOnboardingMsg(); // permanently

    Ref<Object> onboardingObj;
    Ref<Animator> handObj;
    std::string handAnimationName;
    bool didOnboarding = false;
    TaskHandle delay;
};
