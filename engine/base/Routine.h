// Routine: work that a script spreads over its frames. It waits in scaled time and in the frame's own turn of
// routines, and ends with its script or when that is switched off.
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
// Until the condition holds, or the limit of unscaled time is over.
inline Wait Until(std::function<bool()> condition, double limitInSeconds) {
    return {.milliseconds = limitInSeconds * 1000, .until = std::move(condition)};
}

class [[nodiscard]] Routine : public TaskHandle {
public:
    using ResultType = void;
    using promise_type = TaskPromise<Routine>;
    using Begin = std::suspend_always;

    Routine() = default;

    // Runs it up to its first wait; does nothing if it runs already. Awaiting a new routine starts it too.
    void Start() const {
        if (!state || std::exchange(state->begun, true)) return;
        state->Share();
        state->self.resume();
    }
    void Result() const { Observe(); }

private:
    friend promise_type;
    explicit Routine(TaskState* shared) : TaskHandle(shared) {
        state->turn = Step::Routines;
        state->begun = false;
        --state->handles; // its body does not run yet
    }
};

template <class... A> struct std::coroutine_traits<Routine, A...> {
    static_assert(
        OutliveWaits<A...>,
        "a routine takes its parameters by value; its class derives from Kept, and it is no lambda");
    using promise_type = TaskPromise<Routine>;
};
