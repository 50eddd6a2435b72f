#include "engine/base/Workers.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace {

class Pool {
public:
    Pool() {
        for (std::jthread& thread : threads)
            thread = std::jthread([this](std::stop_token stop) { Work(stop); });
    }
    void Add(std::function<void()> work) {
        {
            std::scoped_lock lock(mutex);
            queue.push_back(std::move(work));
        }
        wake.notify_one();
    }

private:
    void Work(const std::stop_token& stop) {
        while (true) {
            std::unique_lock lock(mutex);
            const bool hasWork = wake.wait(lock, stop, [this] { return !queue.empty(); });
            if (!hasWork) return;
            auto work = std::move(queue.front());
            queue.pop_front();
            lock.unlock();
            work();
        }
    }

    std::mutex mutex;
    std::condition_variable_any wake;
    std::deque<std::function<void()>> queue;
    std::jthread threads[2]; // declared last, so that they end before the queue is destroyed
};

} // namespace

void Workers::Add(std::function<void()> work) {
    if (Clock::IsStepped())
        work();
    else
        Single<Pool>().Add(std::move(work));
}
