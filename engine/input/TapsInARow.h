// TapsInARow: whoever taps on and on means one thing, and has to see what it has done before a tap counts
// again: after a pause, or after a while.
//
//     if (taps.GoOn()) return; // asked at each tap
//     TurnPage();
//     taps.Answered();         // the button is still under the finger, and now leads elsewhere
#pragma once

#include "engine/base/Clock.h"

#include <algorithm>
#include <utility>

class TapsInARow {
public:
    // In seconds: so long has what comes under a finger or a key to rest before it can be answered.
    static constexpr double Rest = 0.4;

    void Answered() { answered = Clock::UnscaledTime(); }
    bool AreUnderWay() const {
        return Clock::UnscaledTime() < std::min(tapped + Pause, answered + LongestWait);
    }
    bool GoOn() {
        const bool goOn = AreUnderWay();
        tapped = Clock::UnscaledTime();
        return goOn;
    }

private:
    static constexpr double Pause = 0.6, LongestWait = 3; // in seconds
    double tapped = Clock::LongAgo, answered = Clock::LongAgo;
};
