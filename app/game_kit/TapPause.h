// TapPause: makes an object in a game ignore further taps for a moment after each one.
#pragma once

#include "engine/base/Clock.h"

class TapPause {
public:
    static constexpr double Usual = 0.3; // in seconds

    // Starts a pause, or returns false if the last one isn't over.
    bool TryBegin(double seconds = Usual) {
        if (Clock::Time() < end) return false;
        end = Clock::Time() + seconds;
        return true;
    }

private:
    double end = 0;
};
