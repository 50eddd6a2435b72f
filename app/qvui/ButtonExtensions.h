// ButtonExtensions: spins elements while something loads, or pulses them to ask for a tap. Style classes
// animate them until that's disabled or the element is destroyed.
#pragma once

#include "engine/ui/Button.h"

struct ButtonExtensions {
    static void EnableLoopingAnimation(const Ref<Element>& element);
    static void DisableLoopingAnimation(const Ref<Element>& element);
    // Spins the button's "Loading" element in place of its label. Does nothing without such an element.
    static void EnableLoopingAnimation(const Ref<Button>& button);
    static void DisableLoopingAnimation(const Ref<Button>& button);
    // Disables a button and shows it loading, as above, while its request is in progress.
    static void SetWaiting(const Ref<Button>& button, bool on);

    // Makes the element pulse pulseCount times, either once or repeatedly.
    static void EnablePulseAnimation(const Ref<Element>& element, int pulseCount = 1,
                                     bool shouldRepeatIndefinitely = false,
                                     double delayBetweenGroupsMilliseconds = 2000);
    static void DisablePulseAnimation(const Ref<Element>& element);
    // For the last page's Next button: makes it pulse once after a moment if tapping it is all that's left.
    static void SetLastTapHint(const Ref<Element>& element, bool on);
};
