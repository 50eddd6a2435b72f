// TapPause: after a tap, a thing of the game answers the next one only when a pause is over.
#pragma once

#include "engine/base/Clock.h"

class TapPause {
public:
    static constexpr double Usual = 0.3; // in seconds

    // Begins a pause, or returns false while the last one lasts.
    bool Begin(double seconds = Usual) {
        if (Clock::Time() < end) return false;
        end = Clock::Time() + seconds;
        return true;
    }

private:
    double end = 0;
};
