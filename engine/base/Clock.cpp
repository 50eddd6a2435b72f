#include "engine/base/Clock.h"

#include <algorithm>
#include <cmath>

namespace {
double SteadySeconds() {
    using namespace std::chrono;
    static const auto start = steady_clock::now();
    return duration<double>(steady_clock::now() - start).count();
}

double SystemSeconds() {
    using namespace std::chrono;
    return duration<double>(system_clock::now().time_since_epoch()).count();
}
} // namespace

double Clock::RealTime() {
    if (state.isStepped || state.isPaused) return state.realTime;
    return SteadySeconds() - state.pausedSeconds;
}

void Clock::Pause() {
    state.realTime = RealTime();
    state.isPaused = true;
}

void Clock::Resume() {
    if (!state.isPaused) return;
    state.isPaused = false;
    state.pausedSeconds = SteadySeconds() - state.realTime; // so RealTime() goes on from where it stopped
}

void Clock::BeginFrame() {
    const double previousRealTime = state.realTime;
    if (!state.isStepped)
        state.realTime = RealTime(); // stands still while the clock is paused
    else if (state.isPaused)
        state.timeOfDayOffset += state.steppedFrameLength; // only the time of day keeps going
    else
        state.realTime += state.steppedFrameLength;
    // After a very long frame, everything that moves goes on from where it was instead of jumping ahead.
    state.unscaledFrameLength = std::min(state.realTime - previousRealTime, MaxFrameLength);
    state.unscaledTime += state.unscaledFrameLength;
    state.frameLength = state.unscaledFrameLength * state.scale;
    state.time += state.frameLength;
    ++state.frameNumber;
}

double Clock::UnadjustedTimeOfDay() { return state.isStepped ? state.realTime : SystemSeconds(); }

Clock::Moment Clock::Now() {
    static constexpr double RoundingError = 1e-3; // in milliseconds: 4.9999 counts as 5
    const double milliseconds = (UnadjustedTimeOfDay() + state.timeOfDayOffset) * 1000;
    return Moment(std::chrono::milliseconds(int64_t(std::floor(milliseconds + RoundingError))));
}

int64_t Clock::UnixMilliseconds() { return Now().time_since_epoch().count(); }

int64_t Clock::UnixSeconds() {
    return std::chrono::floor<std::chrono::seconds>(Now()).time_since_epoch().count();
}

void Clock::SetNow(Moment moment) {
    const double seconds = moment.time_since_epoch().count() / 1000.0;
    state.timeOfDayOffset = seconds - UnadjustedTimeOfDay();
}

void Clock::UseSteps() {
    state = {};
    state.isStepped = true;
    state.timeOfDayOffset = 1767225600; // 1 January 2026, so all runs match
}

void Clock::UseRealTime() {
    state = {};
    state.realTime = SteadySeconds();
}
