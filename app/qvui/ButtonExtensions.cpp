#include "app/qvui/ButtonExtensions.h"

#include "app/qvui/StyleClassConsts.h"
#include "engine/base/Task.h"

struct RunningAnimation {
    Ref<Element> element;
    TaskHandle task; // also ends when the element is destroyed
};
static std::vector<RunningAnimation> runningAnimations;

static void Run(const Ref<Element>& element, Task<> task) {
    task.BindTo(*element);
    runningAnimations.push_back({element, task});
}

static void Stop(const Ref<Element>& element) {
    for (const RunningAnimation& animation : runningAnimations)
        if (animation.element == element) animation.task.Stop();
    std::erase_if(runningAnimations, [&](const RunningAnimation& animation) {
        return animation.element == element || !animation.element;
    });
}

// Each rotation is a transition. Removing the class for one frame lets the next one start.
static Task<> Spin(Ref<Element> element) {
    for (;;) {
        co_await Until([element] { return element->IsDisplayed(); }); // hidden elements have no transitions
        element->AddClass(StyleClassConsts::LoopRotate);
        co_await element->TransitionsDone();
        element->RemoveClass(StyleClassConsts::LoopRotate);
        co_await NextFrame();
    }
}

void ButtonExtensions::EnableLoopingAnimation(const Ref<Element>& element) {
    Stop(element);
    Run(element, Spin(element));
}

void ButtonExtensions::DisableLoopingAnimation(const Ref<Element>& element) {
    Stop(element);
    element->RemoveClass(StyleClassConsts::LoopRotate);
}

void ButtonExtensions::EnableLoopingAnimation(const Ref<Button>& button) {
    auto loading = button->Q("Loading");
    if (!loading) return;
    button->AddClass(StyleClassConsts::ButtonLoading);
    EnableLoopingAnimation(loading);
}

void ButtonExtensions::DisableLoopingAnimation(const Ref<Button>& button) {
    auto loading = button->Q("Loading");
    if (!loading) return;
    button->RemoveClass(StyleClassConsts::ButtonLoading);
    DisableLoopingAnimation(loading);
}

void ButtonExtensions::SetWaiting(const Ref<Button>& button, bool on) {
    button->SetEnabled(!on);
    if (on)
        EnableLoopingAnimation(button);
    else
        DisableLoopingAnimation(button);
}

// If it repeats, DisablePulseAnimation or the end of the element stops it.
static Task<> Pulse(Ref<Element> element, int count = 1, bool repeats = false,
                    double millisecondsBetweenGroups = 0) {
    static constexpr double HalfPulse = 600; // in milliseconds; the element grows, then shrinks
    do {
        for (int i = 0; i < count; ++i) {
            if (i > 0) co_await Delay(HalfPulse);
            element->AddClass("animate-pulse");
            co_await Delay(HalfPulse);
            element->RemoveClass("animate-pulse");
        }
        if (repeats) co_await Delay(millisecondsBetweenGroups);
    } while (repeats);
}

void ButtonExtensions::EnablePulseAnimation(const Ref<Element>& element, int pulseCount,
                                            bool shouldRepeatIndefinitely,
                                            double delayBetweenGroupsMilliseconds) {
    if (pulseCount <= 0 || !element) return;
    DisablePulseAnimation(element);
    element->AddClass("pulse-target");
    Run(element, Pulse(element, pulseCount, shouldRepeatIndefinitely, delayBetweenGroupsMilliseconds));
}

static Task<> PulseSoon(Ref<Element> element) {
    co_await Delay(1000);
    co_await Pulse(element);
}

void ButtonExtensions::SetLastTapHint(const Ref<Element>& element, bool on) {
    DisablePulseAnimation(element);
    element->AddClass("pulse-target");
    if (on) Run(element, PulseSoon(element));
}

void ButtonExtensions::DisablePulseAnimation(const Ref<Element>& element) {
    if (!element) return;
    Stop(element);
    element->RemoveClass("animate-pulse");
}
