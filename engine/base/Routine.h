// Routine: work that a script spreads over several frames. It waits in scaled time, resumes in the Routines
// step of a frame, and ends when its script ends or is disabled.
//
//     Routine Stone::Bounce() {
//         co_await Seconds(0.5);
//         ...
//     }
//     Start(Bounce());
#pragma once

#include "engine/base/Task.h"

inline Wait Seconds(double seconds) { return {.seconds = seconds}; }
inline Wait NextFixedStep() { return {.step = Step::Fixed}; }
inline Wait EndOfFrame() { return {.step = Step::EndOfFrame}; }
// Waits until the condition holds or the unscaled time limit is up.
inline Wait Until(std::function<bool()> condition, double limitInSeconds) {
    return {.milliseconds = limitInSeconds * 1000, .until = std::move(condition)};
}

class [[nodiscard]] Routine : public TaskHandle {
public:
    using ResultType = void;
    using promise_type = TaskPromise<Routine>;
    using Begin = std::suspend_always;

    Routine() = default;

    // Runs up to the first wait, unless it's already running. Awaiting a new routine also starts it.
    void Start() const {
        if (!state || state->hasBegun) return;
        state->hasBegun = true;
        state->AddHandle(); // for the running body
        state->self.resume();
    }
    void Result() const { RethrowError(); }

private:
    friend promise_type;
    explicit Routine(TaskState* shared) : TaskHandle(shared) {
        state->resumeStep = Step::Routines;
        state->hasBegun = false;
        --state->handles; // the one for the running body, which Start adds again
    }
};

template <class... A> struct std::coroutine_traits<Routine, A...> {
    static_assert(
        OutliveWaits<A...>,
        "a routine takes its parameters by value; its class derives from Kept, and it isn't a lambda");
    using promise_type = TaskPromise<Routine>;
};
