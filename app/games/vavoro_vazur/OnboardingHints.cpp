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
    waited = letter && letter->IsStanding() ? waited + float(Clock::FrameLength()) : 0;
    const bool isShown = waited > FirstPause;
    onBoardingHandObj->SetActive(isShown);
    onBoardingDashesObj->SetActive(isShown);
    if (!isShown) return;

    const Vector2 from = letter->Middle(), to = target->Position().Flat();
    const float way = std::fmod(waited - FirstPause, RepeatTime) / RepeatTime;
    onBoardingHandObj->SetPosition(Lerp(from, to, float(Ease(Ease::InOutSine)(std::min(way * 1.5f, 1.f)))));
    const float dots = float(onBoardingDashesObj->ChildCount());
    for (float i = 0; i < dots; ++i)
        onBoardingDashesObj->Child(size_t(i))->SetPosition(Lerp(from, to, 0.25f + 0.4f * i / dots));
}

const Messages& CloudTapOnboarding::Handlers() const {
    static const Messages all{{"StartOnboardingMsg", &CloudTapOnboarding::ShowOnboarding},
                              {"CancelOnboardingMsg", &CloudTapOnboarding::CancelOnboarding}};
    return all;
}
