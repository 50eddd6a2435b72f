// UICrossTransition: covers the whole screen while the page below changes, then uncovers it. An animator on
// its object plays both: it starts in "Idle", and its clips call OnAnimationFullscreen and OnAnimationEnd.
#pragma once

#include "engine/scene/Script.h"

class Animator;

class UICrossTransition : public Script {
public:
    using Callback = std::function<void()>;

    Event<> OnTransitionStart, OnFullscreen, OnTransitionEnd;

    // The screen stays covered for fullscreenDuration, in seconds. Both callbacks are optional. A second run
    // cancels the rest of the first.
    void Play(float fullscreenDuration, Callback onFullscreen = {}, Callback onTransitionEnd = {});
    void ForceClose(); // uncovers the screen at once, without calling back
    void ResetEvents() { onFullscreenAction = onTransitionEndAction = {}; } // forgets Play's callbacks
    bool IsAnimating() const { return isAnimating; }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void OnAnimationFullscreen();
    void OnAnimationEnd();
    void ResetToIdle();

    bool onStart = false; // whether a transition runs as soon as the object starts
    Ref<Object> crossFade;
    Callback onFullscreenAction, onTransitionEndAction;
    float fullscreenDuration = 0;
    bool isAnimating = false;
};
