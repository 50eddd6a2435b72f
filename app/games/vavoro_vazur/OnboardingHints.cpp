#include "app/games/vavoro_vazur/OnboardingHints.h"

#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "engine/base/Clock.h"
#include "engine/motion/Ease.h"

COMPONENT(LetterDragOnboarding)
COMPONENT(CloudTapOnboarding)

void LetterDragOnboarding::Fields(Archive& archive) {
    EACH_FIELD(archive, onBoardingHandObj, onBoardingDashesObj);
}

void LetterDragOnboarding::ShowOnboarding(Ref<LetterCharacter> dragged, Ref<Object> dragTarget) {
    letter = dragged;
    target = dragTarget;
}

void LetterDragOnboarding::CancelOnboarding() { letter = nullptr; }

void LetterDragOnboarding::Frame() {
    if (letter && letter->IsStanding())
        standingTime += float(Clock::FrameLength());
    else
        standingTime = 0;
    const bool isShown = standingTime > FirstPause;
    onBoardingHandObj->SetActive(isShown);
    onBoardingDashesObj->SetActive(isShown);
    if (!isShown) return;

    const Vector2 from = letter->Middle(), to = target->Position().Flat();
    const float cycle = std::fmod(standingTime - FirstPause, RepeatTime) / RepeatTime;
    const float progress = std::min(cycle * 1.5f, 1.f); // the hand rests at the end
    onBoardingHandObj->SetPosition(Lerp(from, to, float(Ease(Ease::InOutSine)(progress))));
    const size_t dotCount = onBoardingDashesObj->ChildCount();
    for (size_t i = 0; i < dotCount; ++i) {
        const float share = 0.25f + 0.4f * float(i) / float(dotCount); // neither end is covered
        onBoardingDashesObj->Child(i)->SetPosition(Lerp(from, to, share));
    }
}

const Messages& CloudTapOnboarding::Handlers() const {
    static const Messages all{{"StartOnboardingMsg", &CloudTapOnboarding::ShowOnboarding},
                              {"CancelOnboardingMsg", &CloudTapOnboarding::CancelOnboarding}};
    return all;
}
