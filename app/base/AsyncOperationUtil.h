// AsyncOperationUtil: waits for something, but not forever.
#pragma once

#include "engine/base/Task.h"

#include <stdexcept>

class TimeoutError : public std::runtime_error {
public:
    TimeoutError() : runtime_error("The operation timed out.") {}
};

struct AsyncOperationUtil {
    // Gives what the task gives, or fails as it fails; a task that gives nothing only has to end, however it
    // does. After the limit it throws a TimeoutError, and the task goes on by itself.
    template <class T> static Task<T> RunWithTimeout(Task<T> task, double milliseconds) {
        if (!task.IsOver() && milliseconds > 0)
            co_await Wait{.milliseconds = milliseconds, .until = [task] { return task.IsOver(); }};
        if (!task.IsOver()) throw TimeoutError();
        if constexpr (!std::is_void_v<T>) co_return task.Result();
    }
};
