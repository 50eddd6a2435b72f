#include "app/qvui/ButtonExtensions.h"

#include "app/qvui/StyleClassConsts.h"
#include "engine/base/Task.h"

// Running animations. Each one stops when its element is destroyed.
static std::vector<std::pair<Ref<Element>, TaskHandle>> running;

static void Run(const Ref<Element>& element, Task<> task) {
    task.BindTo(*element);
    running.emplace_back(element, task);
}
static void Stop(const Ref<Element>& element) {
    std::erase_if(running, [&](auto& each) {
        if (each.first == element) each.second.Stop();
        return !each.first || each.first == element;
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

static Task<> Pulse(Ref<Element> element, int count, bool again, double rest) {
    static constexpr double half = 600;
    do {
        for (int i = 0; i < count; ++i) {
            if (i > 0) co_await Delay(half);
            element->AddClass("animate-pulse");
            co_await Delay(half);
            element->RemoveClass("animate-pulse");
        }
        if (again) co_await Delay(rest);
    } while (again);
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
    co_await Pulse(element, 1, false, 0);
}

void ButtonExtensions::AskForLastTap(const Ref<Element>& element, bool on) {
    DisablePulseAnimation(element);
    element->AddClass("pulse-target");
    if (on) Run(element, PulseSoon(element));
}

void ButtonExtensions::DisablePulseAnimation(const Ref<Element>& element) {
    if (!element) return;
    Stop(element);
    element->RemoveClass("animate-pulse");
}
