// ButtonExtensions: elements that turn while something loads, and elements that ask to be tapped. Style
// classes do both, until they are disabled or the element ends.
#pragma once

#include "engine/ui/Button.h"

struct ButtonExtensions {
    static void EnableLoopingAnimation(const Ref<Element>& element);
    static void DisableLoopingAnimation(const Ref<Element>& element);
    // Turns what is named "Loading" in the button, in place of its label. Without one nothing happens.
    static void EnableLoopingAnimation(const Ref<Button>& button);
    static void DisableLoopingAnimation(const Ref<Button>& button);
    // For a button whose request is under way: it is off and turns so.
    static void SetWaiting(const Ref<Button>& button, bool on);

    // Swells so many times, then rests, once or again and again.
    static void EnablePulseAnimation(const Ref<Element>& element, int pulseCount = 1,
                                     bool shouldRepeatIndefinitely = false,
                                     double delayBetweenGroupsMilliseconds = 2000);
    static void DisablePulseAnimation(const Ref<Element>& element);
    // For the last button of several pages: it swells once, after a moment, when only its tap is missing.
    static void AskForLastTap(const Ref<Element>& element, bool on);
};
