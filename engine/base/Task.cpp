#include "engine/base/Task.h"

#include "engine/base/Clock.h"
#include "engine/base/Routine.h"

#include <algorithm>

bool TaskState::IsAbandoned() const {
    if (stopped || owner.IsGone()) return true;
    return !runsOn && !awaiters.empty() &&
           std::all_of(awaiters.begin(), awaiters.end(), [](auto& by) { return by.state->IsAbandoned(); });
}

void TaskState::Finish() {
    outcome = Outcome::Done;
    if (error) {
        try {
            std::rethrow_exception(error);
        } catch (const Cancelled&) { outcome = Outcome::Cancelled; } catch (...) {
            outcome = Outcome::Failed;
        }
    }
    running.End();
    for (Awaiter& by : std::exchange(awaiters, {})) by.handle.resume();
    Unshare(); // this may free the coroutine's frame
}

void TaskState::Unshare() {
    if (--handles > 0) return;
    if (outcome == Outcome::Failed && !observed) {
        try {
            std::rethrow_exception(error);
        } catch (...) { ReportCaughtError(); }
    }
    self.destroy();
}

void TaskHandle::Observe() const {
    state->observed = true;
    if (state->error) std::rethrow_exception(state->error);
}

namespace {
constexpr int Steps = int(Step::Close) + 1;
std::vector<Waits::Entry> lists[Steps];
} // namespace

bool Waits::Entry::IsOver() const {
    if (wait->token.IsCancelled() || task->IsAbandoned()) return true;
    if (Clock::FrameNumber() < firstFrame) return false;
    bool isDue = Clock::UnscaledTime() + Clock::Tolerance >= due;
    if (wait->until) return wait->until() || (wait->milliseconds > 0 && isDue);
    return isDue && Clock::Time() + Clock::Tolerance >= dueScaled;
}

void Waits::Add(const Wait& wait, TaskState& task, std::coroutine_handle<> handle) {
    Step turn = wait.step == Step::Outside ? task.turn : wait.step;
    int64_t firstFrame = 0;
    if (turn == Step::Tasks || turn == Step::Routines) firstFrame = Clock::FrameNumber() + 1;
    // A task's wait always includes a pass of styles and layout.
    Step now = MainLoop::CurrentStep();
    if (turn == Step::Tasks && (now == Step::Outside || now >= Step::Layout)) ++firstFrame;
    lists[int(turn)].push_back({&wait, &task, handle, firstFrame,
                                Clock::UnscaledTime() + wait.milliseconds / 1000,
                                Clock::Time() + wait.seconds});
}

void Waits::Resume(Step step) {
    auto& list = lists[int(step)];
    if (list.empty()) return;
    std::vector<Entry> now = std::move(list), still;
    list.clear();
    for (Entry& entry : now) {
        bool over = true;
        try {
            over = entry.IsOver();
        } catch (...) { entry.task->error = std::current_exception(); }
        if (over)
            entry.handle.resume();
        else
            still.push_back(entry);
    }
    still.insert(still.end(), list.begin(), list.end());
    list = std::move(still);
}

void Waits::CancelAll() {
    for (auto& list : lists)
        for (Entry& entry : std::exchange(list, {})) entry.handle.resume();
}

Task<> WhenAll(std::vector<TaskHandle> tasks) {
    for (TaskHandle& task : tasks)
        if (!task.IsOver()) co_await Until([&] { return task.IsOver(); });
    for (TaskHandle& task : tasks) task.Observe();
}

Task<int> WhenAny(std::vector<TaskHandle> tasks) {
    auto ended = [&] {
        return std::find_if(tasks.begin(), tasks.end(), [](auto& task) { return task.IsOver(); });
    };
    co_await Until([&] { return ended() != tasks.end(); });
    co_return int(ended() - tasks.begin());
}

Task<Semaphore::Turn> Semaphore::Enter(CancellationToken token) { return Await(state, std::move(token)); }

Task<Semaphore::Turn> Semaphore::Await(std::shared_ptr<State> state, CancellationToken token) {
    int ticket = ++state->lastTicket;
    state->queue.push_back(ticket);
    auto leave = [&] { std::erase(state->queue, ticket); };
    try {
        co_await Until([&] { return !state->taken && state->queue.front() == ticket; }, token);
    } catch (...) {
        leave();
        throw;
    }
    leave();
    state->taken = true;
    co_return Turn(nullptr, [state](void*) { state->taken = false; });
}
