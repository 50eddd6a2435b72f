// Clock: the app's time. It follows real time in normal use, and is stepped in headless runs.
#pragma once

#include <chrono>
#include <cstdint>

struct ClockState {
    double time = 0, frameLength = 0, scale = 1;
    double unscaledTime = 0, unscaledFrameLength = 0;
    double realTime = 0;
    double timeOfDayOffset = 0; // seconds added to RealTime() if stepped, otherwise to the system clock
    int64_t frameNumber = 0;
    bool isStepped = false;
    double steppedFrameLength = 1.0 / 60;
    bool isPaused = false;
    double pausedSeconds = 0; // in total
};

class Clock {
public:
    static constexpr double FixedStep = 0.02;
    static constexpr double MaxFrameLength = 0.25;
    static constexpr double Tolerance = 1e-9; // rounding error allowed in frame sums
    static constexpr double LongAgo = -100;   // before the app began, on every clock but the time of day

    // The scaled clock drives frames, fixed steps, routines, tweens, animators and physics.
    static double Time() { return state.time; }
    static double FrameLength() { return state.frameLength; }
    static double Scale() { return state.scale; }
    static void SetScale(double scale) { state.scale = scale; }

    // The unscaled clock drives task delays, transitions and element schedulers.
    static double UnscaledTime() { return state.unscaledTime; }
    static double UnscaledFrameLength() { return state.unscaledFrameLength; }
    // Counts long frames in full and, unless the clock is stepped, goes on even during a frame. Used for
    // sound, video and request timeouts.
    static double RealTime();

    static int64_t FrameNumber() { return state.frameNumber; }

    // Pausing stops all of these clocks; only the time of day keeps going.
    static bool IsPaused() { return state.isPaused; }
    static void Pause();
    static void Resume();

    // The date and time in UTC. A stepped run can start at any date.
    using Moment = std::chrono::sys_time<std::chrono::milliseconds>;
    static Moment Now();
    static int64_t UnixSeconds();
    static int64_t UnixMilliseconds();
    static void SetNow(Moment moment);

    // Whether each frame counts as a fixed time (1/60 s by default), however long it really takes. UseSteps
    // and UseRealTime switch that on and off, and reset the clock.
    static bool IsStepped() { return state.isStepped; }
    static void UseSteps();
    static double SteppedFrameLength() { return state.steppedFrameLength; }
    static void SetSteppedRate(double framesPerSecond) { state.steppedFrameLength = 1 / framesPerSecond; }
    static void UseRealTime();

private:
    friend class MainLoop;
    static void BeginFrame();
    static double UnadjustedTimeOfDay();

    static inline ClockState state;
};
