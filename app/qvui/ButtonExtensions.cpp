#include "app/qvui/ButtonExtensions.h"

#include "app/qvui/StyleClassConsts.h"
#include "engine/base/Task.h"

// Owns the handlers and steps of what runs: they end when the element forgets it.
namespace {
struct Runner : Kept {};
} // namespace

static Held<Runner> Begin(const Ref<Element>& element) {
    auto runner = Make<Runner>();
    element->value = runner;
    return runner;
}

// A turn is a transition. At its end the class goes and comes back, which begins the next one.
static void Spin(const Ref<Element>& element) {
    auto runner = Begin(element);
    Ref<Runner> owner = runner;
    auto turn = [element] { element->AddClass(StyleClassConsts::LoopRotate); };
    element->On<TransitionEnd>(*runner, [element, owner, turn](TransitionEnd&) {
        element->RemoveClass(StyleClassConsts::LoopRotate);
        element->Schedule(owner.Get(), turn, 10);
    });
    element->Schedule(*runner, turn, 100);
}

void ButtonExtensions::EnableLoopingAnimation(const Ref<Element>& element) {
    element->AddClass(StyleClassConsts::LoopRotate);
    Spin(element);
}

void ButtonExtensions::DisableLoopingAnimation(const Ref<Element>& element) {
    element->value.reset();
    element->RemoveClass(StyleClassConsts::LoopRotate);
}

void ButtonExtensions::EnableLoopingAnimation(const Ref<Button>& button) {
    auto loading = button->Q("Loading");
    if (!loading) return;
    button->AddClass(StyleClassConsts::ButtonLoading);
    Spin(loading);
}

void ButtonExtensions::DisableLoopingAnimation(const Ref<Button>& button) {
    auto loading = button->Q("Loading");
    if (!loading) return;
    button->RemoveClass(StyleClassConsts::ButtonLoading);
    DisableLoopingAnimation(loading);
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
    auto pulse = Pulse(element, pulseCount, shouldRepeatIndefinitely, delayBetweenGroupsMilliseconds);
    pulse.BindTo(*Begin(element));
}

void ButtonExtensions::DisablePulseAnimation(const Ref<Element>& element) {
    if (!element) return;
    element->value.reset();
    element->RemoveClass("animate-pulse");
}
