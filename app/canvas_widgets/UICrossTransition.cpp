#include "app/canvas_widgets/UICrossTransition.h"

#include "engine/motion/Animator.h"

COMPONENT(UICrossTransition)

const Messages& UICrossTransition::Handlers() const {
    static const Messages all{{"OnAnimationFullscreen", &UICrossTransition::OnAnimationFullscreen},
                              {"OnAnimationEnd", &UICrossTransition::OnAnimationEnd}};
    return all;
}

void UICrossTransition::Fields(Archive& archive) { EACH_FIELD(archive, onStart, crossFade); }

void UICrossTransition::Started() {
    if (onStart)
        Play(0);
    else if (!isAnimating)
        GetObject()->Get<Animator>()->SetEnabled(false);
}

// Cancels the current run, if any, and leaves the animator disabled in "Idle".
void UICrossTransition::ResetToIdle() {
    StopRoutines(); // otherwise, a delayed "PlayTransitionMiddle" could cut the next run short
    ResetEvents();
    auto animator = GetObject()->Get<Animator>();
    animator->SetEnabled(true);
    animator->Play("Idle");
    animator->SetEnabled(false);
    isAnimating = false;
}

void UICrossTransition::Play(float duration, Callback onFullscreen, Callback onTransitionEnd) {
    ResetToIdle();
    crossFade->SetActive(true);
    isAnimating = true;
    onFullscreenAction = std::move(onFullscreen);
    onTransitionEndAction = std::move(onTransitionEnd);
    fullscreenDuration = duration;
    OnTransitionStart();
    auto animator = GetObject()->Get<Animator>();
    animator->SetEnabled(true);
    animator->SetTrigger("PlayTransitionStart");
}

void UICrossTransition::OnAnimationFullscreen() {
    After(fullscreenDuration, [this] { GetObject()->Get<Animator>()->SetTrigger("PlayTransitionMiddle"); });
    OnFullscreen();
    const Callback action = onFullscreenAction; // a copy, since the callback may start the next run
    if (action) action();
}

// Resets before reporting the end, since a listener may start the next run.
void UICrossTransition::OnAnimationEnd() {
    const Callback action = onTransitionEndAction;
    ResetToIdle();
    OnTransitionEnd();
    if (action) action();
}

void UICrossTransition::ForceClose() {
    ResetToIdle();
    crossFade->SetActive(false);
}
