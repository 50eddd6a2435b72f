// AsyncOperationUtil: waits for something, with a time limit.
#pragma once

#include "engine/base/Task.h"

#include <stdexcept>

class TimeoutError : public std::runtime_error {
public:
    TimeoutError() : runtime_error("The operation timed out.") {}
};

struct AsyncOperationUtil {
    // Returns the task's result or rethrows its error. If the task has no result, its errors are ignored.
    // After the time limit, this throws a TimeoutError, but the task keeps running.
    template <class T> static Task<T> RunWithTimeout(Task<T> task, double milliseconds) {
        if (!task.IsOver() && milliseconds > 0)
            co_await Wait{.milliseconds = milliseconds, .until = [task] { return task.IsOver(); }};
        if (!task.IsOver()) throw TimeoutError();
        if constexpr (!std::is_void_v<T>) co_return task.Result();
    }
};
