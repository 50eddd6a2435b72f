#include "older/books/UIBookOnboarding.h"

COMPONENT(UIBookOnboarding)

const Messages& UIBookOnboarding::Handlers() const {
    static const Messages all{{"ActivateBookPageMsg", &UIBookOnboarding::ActivateBookPageMsg},
                              {"DeactivateOnboardingMsg", &UIBookOnboarding::DeactivateOnboardingMsg}};
    return all;
}

void UIBookOnboarding::Fields(Archive& archive) {
    EACH_FIELD(archive, onboardingObj, handObj, handAnimationName);
}

void UIBookOnboarding::ActivateBookPageMsg() {
    delay = After(OnboardingDelay, [this] { ActivateOnboarding(); });
}

void UIBookOnboarding::ActivateOnboarding() {
    if (didOnboarding) return;
    didOnboarding = true;
    onboardingObj->SetActive(true);
    handObj->Play(handAnimationName);
}

void UIBookOnboarding::DeactivateOnboardingMsg() {
    didOnboarding = true;
    delay.Stop();
    onboardingObj->SetActive(false);
}
