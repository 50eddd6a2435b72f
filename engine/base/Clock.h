// Clock: the app's time. Played by a person it follows real time; in a headless run it is stepped.
#pragma once

#include <chrono>
#include <cstdint>

struct ClockState {
    double time = 0, frame = 0, scale = 1;
    double unscaledTime = 0, unscaledFrame = 0;
    double realTime = 0;
    double wallOffset = 0; // seconds to add to RealTime() (stepped) or to the system's clock
    int64_t number = 0;
    bool stepped = false;
    double step = 1.0 / 60; // the length of each frame, if stepped
    bool resting = false;
    double rested = 0; // seconds, in all
};

class Clock {
public:
    static constexpr double FixedStep = 0.02;
    static constexpr double LongestFrame = 0.25;
    static constexpr double Hair = 1e-9; // by which sums of frames may miss a time
    static constexpr double LongAgo = -100; // before the app began, on all but the time of day

    // The scaled clock drives frames, fixed steps, routines, tweens, animators and physics.
    static double Time() { return now.time; }
    static double FrameLength() { return now.frame; }
    static double Scale() { return now.scale; }
    static void SetScale(double scale) { now.scale = scale; }

    // The unscaled clock drives task delays, transitions, element schedulers, sound and video.
    static double UnscaledTime() { return now.unscaledTime; }
    static double UnscaledFrameLength() { return now.unscaledFrame; }
    // Unlike the other clocks it counts long frames in full: for sound, video and limits of requests.
    static double RealTime();

    static int64_t FrameNumber() { return now.number; }

    // All of these stand still while the clock rests. Only the time of day goes on.
    static bool IsResting() { return now.resting; }
    static void Rest();
    static void GoOn();

    // The time of day in UTC. A stepped run may begin at any.
    using Moment = std::chrono::sys_time<std::chrono::milliseconds>;
    static Moment Now();
    static int64_t UnixSeconds();
    static int64_t UnixMilliseconds();
    static void SetNow(Moment moment);

    // Whether each frame counts as 1/60 s, or as another rate wants it, however long it takes the machine.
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
