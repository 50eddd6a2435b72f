#include "engine/base/Clock.h"

#include <algorithm>
#include <cmath>

namespace {
double Steady() {
    using namespace std::chrono;
    static const auto start = steady_clock::now();
    return duration<double>(steady_clock::now() - start).count();
}

double System() {
    using namespace std::chrono;
    return duration<double>(system_clock::now().time_since_epoch()).count();
}
} // namespace

double Clock::RealTime() { return now.stepped || now.paused ? now.realTime : Steady() - now.pausedFor; }

void Clock::Pause() {
    now.realTime = RealTime();
    now.paused = true;
}

void Clock::Resume() {
    if (!now.paused) return;
    now.paused = false;
    now.pausedFor = Steady() - now.realTime;
}

void Clock::BeginFrame() {
    double before = now.realTime;
    if (!now.stepped)
        now.realTime = RealTime();
    else if (now.paused)
        now.wallOffset += now.step; // only the wall clock moves
    else
        now.realTime += now.step;
    now.unscaledFrame = std::min(now.realTime - before, LongestFrame);
    now.unscaledTime += now.unscaledFrame;
    now.frame = now.unscaledFrame * now.scale;
    now.time += now.frame;
    ++now.number;
}

Clock::Moment Clock::Now() {
    double seconds = (now.stepped ? now.realTime : System()) + now.wallOffset;
    return Moment(std::chrono::milliseconds(int64_t(std::floor(seconds * 1000 + 1e-3))));
}

int64_t Clock::UnixMilliseconds() { return Now().time_since_epoch().count(); }

int64_t Clock::UnixSeconds() {
    return std::chrono::floor<std::chrono::seconds>(Now()).time_since_epoch().count();
}

void Clock::SetNow(Moment moment) {
    now.wallOffset = moment.time_since_epoch().count() / 1000.0 - (now.stepped ? now.realTime : System());
}

void Clock::UseSteps() {
    now = {};
    now.stepped = true;
    now.wallOffset = 1767225600; // 1 January 2026, so all runs match
}

void Clock::UseRealTime() {
    now = {};
    now.realTime = Steady();
}
