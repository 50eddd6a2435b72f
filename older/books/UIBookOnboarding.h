// UIBookOnboarding: a hand that shows on a page what to do there, a moment after the page has opened.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class UIBookOnboarding : public Script {
public:
    void ActivateOnboarding(); // once

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double OnboardingDelay = 1; // in seconds

    void ActivateBookPageMsg();
    void DeactivateOnboardingMsg(); // for good

    Ref<Object> onboardingObj;
    Ref<Animator> handObj;
    std::string handAnimationName;
    bool didOnboarding = false;
    TaskHandle delay;
};
