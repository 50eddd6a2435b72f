// SecondTap: whoever taps twice means the same thing twice. What has come since a tap doesn't hear another
// one that follows at once, near the first.
#pragma once

#include "engine/base/Clock.h"
#include "engine/ui/Element.h"

#include <vector>

struct Tap {
    Vector2 place; // on the screen
    Ref<Element> hearer;
    bool isInWorld = !hearer; // below all pages
    double lifted = Clock::LongAgo;
};

struct SecondTap {
    static inline std::vector<Tap> recent; // of several fingers
    static bool IsLeftOut(Vector2 place);
    static void LeadsElsewhere(); // what was tapped last, from now on
};
