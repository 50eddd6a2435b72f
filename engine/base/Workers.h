// Workers: background threads for slow work, such as decoding a picture. While the clock is stepped, work is
// done immediately, so that all runs match.
//
//     std::future<Pixels> pixels = Workers::Do([file] { return Decode(file); });
#pragma once

#include <functional>
#include <future>
#include <memory>

class Workers {
public:
    // The work must not log or touch anything the main thread uses. The future rethrows its errors.
    template <class F> static auto Do(F work) {
        using Result = std::invoke_result_t<F>;
        auto task = std::make_shared<std::packaged_task<Result()>>(std::move(work));
        std::future<Result> result = task->get_future();
        Add([task] { (*task)(); });
        return result;
    }
    template <class T> static bool IsDone(const std::future<T>& result) {
        return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

private:
    static void Add(std::function<void()> work);
};
