// Pace: holds back a loop that would turn more often than it should.
#pragma once

#include <algorithm>
#include <chrono>
#include <thread>

class Pace {
public:
    // To be called once in each turn. A turn may begin up to half its length early, so that a screen which
    // holds the loop back itself sets the pace. On average no turn is shorter.
    void Hold(int turnsPerSecond) {
        using namespace std::chrono;
        const auto length = nanoseconds(1'000'000'000 / turnsPerSecond);
        next = std::max(next + length, steady_clock::now());
        std::this_thread::sleep_until(next - length / 2);
    }

private:
    std::chrono::steady_clock::time_point next;
};
