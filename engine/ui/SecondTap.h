// SecondTap: someone who taps twice wants to tap the same thing twice. So a second tap right after the first
// and close to it is ignored if something else has appeared there in the meantime.
#pragma once

#include "engine/base/Clock.h"
#include "engine/ui/Element.h"

#include <vector>

struct Tap {
    Vector2 position; // on the screen
    Ref<Element> listener;
    bool isInWorld = !listener; // no element on a page took it
    double liftedAt = Clock::LongAgo;
};

struct SecondTap {
    static inline std::vector<Tap> recent; // from several fingers
    static bool IsIgnored(Vector2 position);
    static void TargetChanged(); // call this if the last button tapped now leads elsewhere
};
