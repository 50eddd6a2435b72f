#include "engine/base/Task.h"

#include "engine/base/Clock.h"
#include "engine/base/Routine.h"

#include <algorithm>

bool TaskState::IsAbandoned() const {
    if (isStopped || owner.IsGone()) return true;
    if (runsOn || awaiters.empty()) return false;
    // It only runs for the tasks that await it.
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
    if (mustLogError) Guarded([this] { std::rethrow_exception(error); }); // which logs it
    self.destroy(); // the coroutine, and this state with it
}

void TaskHandle::Observe() const {
    state->isObserved = true;
    if (state->error) std::rethrow_exception(state->error);
}

namespace {
constexpr int StepCount = int(Step::Close) + 1;
std::vector<Waits::Entry> entriesByStep[StepCount];

// The first frame in which a wait that begins now can end.
int64_t FirstFrame(Step resumeStep) {
    const int64_t nextFrame = Clock::FrameNumber() + 1;
    if (resumeStep == Step::Routines) return nextFrame;
    if (resumeStep != Step::Tasks) return 0; // whenever that step runs next
    // Styles and layout must run at least once while a task waits. If they're over in this frame, their next
    // turn comes after the next frame's tasks.
    const Step currentStep = MainLoop::CurrentStep();
    const bool isLayoutOver = currentStep == Step::Outside || currentStep >= Step::Layout;
    return isLayoutOver ? nextFrame + 1 : nextFrame;
}
} // namespace

bool Waits::Entry::IsOver() const {
    if (wait->token.IsCancelled() || task->IsAbandoned()) return true;
    if (Clock::FrameNumber() < firstFrame) return false;
    const bool isDue = Clock::UnscaledTime() + Clock::Tolerance >= due;
    const bool isDueScaled = Clock::Time() + Clock::Tolerance >= dueScaled;
    if (!wait->until) return isDue && isDueScaled; // a time that wasn't given is due at once
    const bool hasTimeLimit = wait->milliseconds > 0;
    return wait->until() || (hasTimeLimit && isDue);
}

void Waits::Add(const Wait& wait, TaskState& task, std::coroutine_handle<> handle) {
    const bool hasOwnStep = wait.step != Step::Outside;
    const Step resumeStep = hasOwnStep ? wait.step : task.resumeStep;
    entriesByStep[int(resumeStep)].push_back({.wait = &wait,
                                              .task = &task,
                                              .handle = handle,
                                              .firstFrame = FirstFrame(resumeStep),
                                              .due = Clock::UnscaledTime() + wait.milliseconds / 1000,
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
    for (TaskHandle& task : tasks) task.Observe();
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
    const auto release = [state](void*) { state->isTaken = false; };
    co_return Turn(nullptr, release); // points to nothing, but calls this once nobody holds it
}
