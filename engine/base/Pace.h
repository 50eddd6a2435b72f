// Pace: keeps a loop from running too fast.
#pragma once

#include <algorithm>
#include <chrono>
#include <thread>

class Pace {
public:
    // Call once per iteration. An iteration can start up to half its length early, so that vertical sync can
    // set the pace. On average, the loop still isn't faster than asked.
    void Hold(int turnsPerSecond) {
        using namespace std::chrono;
        const auto length = nanoseconds(1'000'000'000 / turnsPerSecond);
        next = std::max(next + length, steady_clock::now()); // after a delay, doesn't try to catch up
        std::this_thread::sleep_until(next - length / 2);
    }

private:
    std::chrono::steady_clock::time_point next;
};
