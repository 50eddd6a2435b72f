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
    MoveHand(from, to);
    PlaceDots(from, to);
}

void LetterDragOnboarding::MoveHand(Vector2 from, Vector2 to) {
    constexpr float waysPerCycle = 1.5f; // the hand arrives early, and rests for the last third of each cycle
    const float cycle = std::fmod(standingTime - FirstPause, RepeatTime) / RepeatTime; // from 0 to 1
    const float progress = std::min(cycle * waysPerCycle, 1.f);
    onBoardingHandObj->SetPosition(Lerp(from, to, float(Ease(Ease::InOutSine)(progress))));
}

void LetterDragOnboarding::PlaceDots(Vector2 from, Vector2 to) {
    // The dots leave out both ends of the way, or they would cover the letter and the cloud.
    constexpr float firstDot = 0.25f, rowLength = 0.4f; // as fractions of the way
    const size_t dotCount = onBoardingDashesObj->ChildCount();
    for (size_t i = 0; i < dotCount; ++i) {
        const float share = firstDot + rowLength * float(i) / float(dotCount);
        onBoardingDashesObj->Child(i)->SetPosition(Lerp(from, to, share));
    }
}

const Messages& CloudTapOnboarding::Handlers() const {
    static const Messages all{{"StartOnboardingMsg", &CloudTapOnboarding::ShowOnboarding},
                              {"CancelOnboardingMsg", &CloudTapOnboarding::CancelOnboarding}};
    return all;
}
