// Clock: the app's time. It follows real time in normal use, and is stepped in headless runs.
#pragma once

#include <chrono>
#include <cstdint>

struct ClockState {
    double time = 0, frame = 0, scale = 1;
    double unscaledTime = 0, unscaledFrame = 0;
    double realTime = 0;
    double wallOffset = 0; // seconds added to RealTime() if stepped, otherwise to the system clock
    int64_t number = 0;
    bool stepped = false;
    double step = 1.0 / 60; // frame length when stepped
    bool paused = false;
    double pausedFor = 0; // total seconds
};

class Clock {
public:
    static constexpr double FixedStep = 0.02;
    static constexpr double LongestFrame = 0.25;
    static constexpr double Tolerance = 1e-9; // rounding error allowed in frame sums
    static constexpr double LongAgo = -100;   // before the app began, on every clock but the time of day

    // The scaled clock drives frames, fixed steps, routines, tweens, animators and physics.
    static double Time() { return now.time; }
    static double FrameLength() { return now.frame; }
    static double Scale() { return now.scale; }
    static void SetScale(double scale) { now.scale = scale; }

    // The unscaled clock drives task delays, transitions and element schedulers.
    static double UnscaledTime() { return now.unscaledTime; }
    static double UnscaledFrameLength() { return now.unscaledFrame; }
    // Unlike the others, this one counts long frames in full. Used for sound, video and request timeouts.
    static double RealTime();

    static int64_t FrameNumber() { return now.number; }

    // All of these stop while the clock is paused; only the time of day keeps going.
    static bool IsPaused() { return now.paused; }
    static void Pause();
    static void Resume();

    // The date and time in UTC. A stepped run can start at any date.
    using Moment = std::chrono::sys_time<std::chrono::milliseconds>;
    static Moment Now();
    static int64_t UnixSeconds();
    static int64_t UnixMilliseconds();
    static void SetNow(Moment moment);

    // Whether each frame counts as a fixed time (1/60 s by default), however long it really takes.
    static bool IsStepped() { return now.stepped; }
    static void UseSteps();
    static double SteppedFrame() { return now.step; }
    static void SetSteppedRate(double framesPerSecond) { now.step = 1 / framesPerSecond; }
    static void UseRealTime();

private:
    friend class MainLoop;
    static void BeginFrame();

    static inline ClockState now;
};
