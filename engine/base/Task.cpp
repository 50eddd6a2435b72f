#include "engine/base/Task.h"

#include "engine/base/Clock.h"
#include "engine/base/Routine.h"

#include <algorithm>

bool TaskState::IsAbandoned() const {
    if (isStopped || owner.IsGone()) return true;
    if (runsOn || awaiters.empty()) return false;
    // The task only runs for those that await it, so it's abandoned once they all are.
    return std::ranges::all_of(awaiters, [](auto& awaiter) { return awaiter.state->IsAbandoned(); });
}

static TaskState::Outcome OutcomeOf(const std::exception_ptr& error) {
    if (!error) return TaskState::Outcome::Done;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) { return TaskState::Outcome::Cancelled; } catch (...) {
        return TaskState::Outcome::Failed;
    }
}

void TaskState::Finish() {
    outcome = OutcomeOf(error);
    running.End(); // the object whose method this was may now be freed
    for (const Awaiter& awaiter : std::exchange(awaiters, {})) awaiter.handle.resume();
    RemoveHandle(); // this may free the coroutine's frame
}

void TaskState::RemoveHandle() {
    --handles;
    if (handles > 0) return;
    const bool mustLogError = outcome == Outcome::Failed && !isObserved;
    if (mustLogError) Guarded([this] { std::rethrow_exception(error); }); // Guarded logs what it catches
    self.destroy(); // the coroutine, and this state with it
}

void TaskHandle::RethrowError() const {
    state->isObserved = true;
    if (state->error) std::rethrow_exception(state->error);
}

namespace {
constexpr int StepCount = int(Step::Close) + 1;
std::vector<Waits::Entry> entriesByStep[StepCount];

// Whether this frame's layout has begun or is over. Between frames, the current step is Outside.
bool HasLayoutBegun() {
    const Step currentStep = MainLoop::CurrentStep();
    return currentStep >= Step::Layout || currentStep == Step::Outside;
}

// The first frame in which a wait that begins now can end.
int64_t EarliestEndFrame(Step resumeStep) {
    constexpr int64_t AnyFrame = 0;
    const int64_t nextFrame = Clock::FrameNumber() + 1;
    switch (resumeStep) {
    case Step::Routines:
        // A routine goes on at most once per frame, even if its wait begins before the Routines step.
        return nextFrame;
    case Step::Tasks:
        // Styles and layout must run at least once while a task waits. In each frame, Tasks comes before
        // Layout, so a task that begins to wait once Layout has begun skips the next frame.
        return HasLayoutBegun() ? nextFrame + 1 : nextFrame;
    default: // the wait can end as soon as its step runs next, even in this frame
        return AnyFrame;
    }
}
} // namespace

bool Waits::Entry::IsOver() const {
    if (wait->token.IsCancelled() || task->IsAbandoned()) return true;
    if (Clock::FrameNumber() < earliestEndFrame) return false;
    const bool isDueUnscaled = Clock::UnscaledTime() + Clock::Tolerance >= dueUnscaled;
    const bool isDueScaled = Clock::Time() + Clock::Tolerance >= dueScaled;
    // A wait usually has a time on only one of the two clocks. On the other, it's due from the beginning.
    if (!wait->until) return isDueUnscaled && isDueScaled;
    const bool hasTimeLimit = wait->milliseconds > 0;
    return wait->until() || (hasTimeLimit && isDueUnscaled);
}

void Waits::Add(const Wait& wait, TaskState& task, std::coroutine_handle<> handle) {
    const bool hasOwnStep = wait.step != Step::Outside;
    const Step resumeStep = hasOwnStep ? wait.step : task.resumeStep;
    entriesByStep[int(resumeStep)].push_back({.wait = &wait,
                                              .task = &task,
                                              .handle = handle,
                                              .earliestEndFrame = EarliestEndFrame(resumeStep),
                                              .dueUnscaled = Clock::UnscaledTime() + wait.milliseconds / 1000,
                                              .dueScaled = Clock::Time() + wait.seconds});
}

// A condition that throws ends its wait, too: the task then rethrows that error where it waited.
static bool IsOverOrFails(const Waits::Entry& entry) {
    try {
        return entry.IsOver();
    } catch (...) {
        entry.task->error = std::current_exception();
        return true;
    }
}

void Waits::Resume(Step step) {
    std::vector<Entry>& entries = entriesByStep[int(step)];
    if (entries.empty()) return;
    // Tasks that are resumed here may wait for the same step again. Those waits are checked next time.
    const std::vector<Entry> checked = std::exchange(entries, {});
    std::vector<Entry> waiting;
    for (const Entry& entry : checked)
        if (IsOverOrFails(entry))
            entry.handle.resume();
        else
            waiting.push_back(entry);
    waiting.insert(waiting.end(), entries.begin(), entries.end()); // the new ones
    entries = std::move(waiting);
}

void Waits::CancelAll() {
    for (std::vector<Entry>& entries : entriesByStep)
        for (const Entry& entry : std::exchange(entries, {}))
            entry.handle.resume(); // its wait throws Cancelled
}

Task<> WhenAll(std::vector<TaskHandle> tasks) {
    for (TaskHandle& task : tasks)
        if (!task.IsOver()) co_await Until([&] { return task.IsOver(); });
    for (TaskHandle& task : tasks) task.RethrowError();
}

Task<int> WhenAny(std::vector<TaskHandle> tasks) {
    const auto firstOver = [&] { return std::ranges::find_if(tasks, &TaskHandle::IsOver); };
    co_await Until([&] { return firstOver() != tasks.end(); });
    co_return int(firstOver() - tasks.begin());
}

Task<Semaphore::Turn> Semaphore::Enter(CancellationToken token) { return Await(state, std::move(token)); }

Task<Semaphore::Turn> Semaphore::Await(std::shared_ptr<State> state, CancellationToken token) {
    ++state->lastTicket;
    const int ticket = state->lastTicket;
    state->queue.push_back(ticket);
    try {
        co_await Until([&] { return !state->isTaken && state->queue.front() == ticket; }, token);
    } catch (...) {
        std::erase(state->queue, ticket);
        throw;
    }
    std::erase(state->queue, ticket);
    state->isTaken = true;
    // A Turn has no object. It only exists to call its deleter once its last copy is gone.
    const auto deleter = [state](void*) { state->isTaken = false; };
    co_return Turn(nullptr, deleter);
}
