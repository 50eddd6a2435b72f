// Task: async work. A coroutine that returns one runs right away, up to its first real wait.
//
//     Task<> PageView::ShowAsync() {
//         UIView::Show();
//         co_await Delay(10);
//         TopElement->AddClass("active");
//     }
//     page->ShowAsync().Forget();
//
// A member coroutine of a Kept object keeps that object's memory until its body ends, so `this` stays valid
// after every wait. IsAlive() tells whether the object is still in use.
#pragma once

#include "engine/base/Cancellation.h"
#include "engine/base/MainLoop.h"

#include <atomic>
#include <coroutine>
#include <mutex>
#include <optional>
#include <vector>

// What to wait for. Any number of tasks can await the same value, even at the same time.
struct Wait {
    double milliseconds = 0;          // unscaled time; with a condition, the time limit (0 for none)
    double seconds = 0;               // scaled time; ignored with a condition
    std::function<bool()> until = {}; // checked at once, then every frame
    CancellationToken token = {};
    Step step = Step::Outside; // where the task goes on; Outside stands for Tasks or, in a routine, Routines
};
inline Wait NextFrame(CancellationToken token = {}) { return {.token = std::move(token)}; }
inline Wait Delay(double milliseconds, CancellationToken token = {}) {
    return {.milliseconds = milliseconds, .token = std::move(token)};
}
inline Wait Until(std::function<bool()> condition, CancellationToken token = {}) {
    return {.until = std::move(condition), .token = std::move(token)};
}

// What all tasks have in common, whatever they return.
class TaskState {
public:
    enum class Outcome { Running, Done, Failed, Cancelled };

    bool IsOver() const { return outcome != Outcome::Running; }
    // Whether it must end early: it was stopped, its owner is gone, or all tasks awaiting it are abandoned
    // and it doesn't run on by itself.
    bool IsAbandoned() const;
    void Stop() { isStopped = true; }

    Outcome outcome = Outcome::Running;
    std::exception_ptr error;
    Owner owner;
    Step resumeStep = Step::Tasks; // where in a frame it resumes after a wait

protected:
    explicit TaskState(const Kept* self = nullptr) : running(self) {}

private:
    friend class TaskHandle;
    friend class Routine;
    struct Awaiter {
        TaskState* state;
        std::coroutine_handle<> handle;
    };

    void AddHandle() { ++handles; }
    void RemoveHandle();
    void Finish();

    std::coroutine_handle<> self;
    Use running;                   // the object whose method is running
    std::vector<Awaiter> awaiters; // resumed when it ends
    int handles = 1;               // including the running body
    bool isObserved = false;       // someone received its error, so it isn't logged
    bool isStopped = false;
    bool runsOn = false; // even if all tasks awaiting it are abandoned
    bool hasBegun = true;

    template <class T> friend class TaskPromise;
};

// A task whose result type doesn't matter, for checking on it, binding it, or awaiting several at once.
// Dropping the last handle doesn't stop the task.
class TaskHandle {
public:
    TaskHandle() = default;
    TaskHandle(const TaskHandle& other) : state(other.state) {
        if (state) state->AddHandle();
    }
    TaskHandle(TaskHandle&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    TaskHandle& operator=(TaskHandle other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~TaskHandle() {
        if (state) state->RemoveHandle();
    }

    // Lets the task run on by itself, even if all tasks awaiting it are stopped. Errors that nobody sees are
    // logged; a cancelled task ends silently. If the task is shared, forget a copy:
    // `TaskHandle(shared).Forget()`.
    void Forget() && {
        if (state) state->runsOn = true;
        *this = TaskHandle();
    }
    // Cancels it silently when the owner ends: `Sing().BindTo(*this).Forget()`.
    void BindTo(Owner owner) & {
        if (state) state->owner = std::move(owner);
    }
    TaskHandle BindTo(Owner owner) && {
        BindTo(std::move(owner));
        return std::move(*this);
    }
    // Silently cancels it and any tasks that only it awaits.
    void Stop() const {
        if (state) state->Stop();
    }

    explicit operator bool() const { return state; }
    bool IsOver() const { return !state || state->IsOver(); }
    bool IsDone() const { return state && state->outcome == TaskState::Outcome::Done; }
    bool IsFailed() const { return state && state->outcome == TaskState::Outcome::Failed; }
    bool IsCancelled() const { return state && state->outcome == TaskState::Outcome::Cancelled; }
    void RethrowError() const; // if the task threw anything, which then isn't logged

protected:
    explicit TaskHandle(TaskState* shared) : state(shared) { state->AddHandle(); }
    void Await(TaskState& awaitingTask, std::coroutine_handle<> handle) const {
        state->awaiters.push_back({&awaitingTask, handle});
    }

    TaskState* state = nullptr;

private:
    template <class P> friend struct TaskAwaiter;
};

// Suspended tasks, in the order they started waiting.
class Waits {
public:
    static void Resume(Step step);
    static void CancelAll();

    struct Entry {
        bool IsOver() const;

        const Wait* wait;
        TaskState* task;
        std::coroutine_handle<> handle;
        int64_t earliestEndFrame;
        double dueUnscaled, dueScaled; // when its time is up on each clock
    };
    static void Add(const Wait& wait, TaskState& task, std::coroutine_handle<> handle);
};

struct WaitAwaiter {
    Wait wait;
    TaskState& task;

    bool IsCancelled() const { return MainLoop::IsClosing() || wait.token.IsCancelled(); }
    bool await_ready() const { return IsCancelled() || (wait.until && wait.until()); }
    void await_suspend(std::coroutine_handle<> handle) const { Waits::Add(wait, task, handle); }
    void await_resume() const {
        if (task.error) { // thrown by the condition
            const std::exception_ptr thrown = std::exchange(task.error, nullptr);
            std::rethrow_exception(thrown);
        }
        if (IsCancelled() || task.IsAbandoned()) throw Cancelled();
    }
};

template <class T> struct TaskAwaiter {
    T task;
    TaskState& awaitingTask;

    bool await_ready() const {
        if constexpr (requires { task.Start(); }) task.Start(); // awaiting a new routine starts it
        return task.IsOver();
    }
    void await_suspend(std::coroutine_handle<> handle) const { task.Await(awaitingTask, handle); }
    auto await_resume() const {
        if (awaitingTask.IsAbandoned()) throw Cancelled();
        return task.Result();
    }
};

template <class T> class TaskPromiseResult : public TaskState {
public:
    using TaskState::TaskState;
    void return_value(T value) { result = std::move(value); }
    std::optional<T> result;
};
template <> class TaskPromiseResult<void> : public TaskState {
public:
    using TaskState::TaskState;
    void return_void() {}
};

template <class T> class TaskPromise : public TaskPromiseResult<typename T::ResultType> {
    using Base = TaskPromiseResult<typename T::ResultType>;

public:
    TaskPromise() { this->self = Handle::from_promise(*this); }
    // For a member coroutine, whose first argument is its object.
    template <class... A> explicit TaskPromise(const Kept& object, A&...) : Base(&object) {
        this->self = Handle::from_promise(*this);
    }

    T get_return_object() { return T(this); }
    typename T::Begin initial_suspend() { return {}; }
    // The finished coroutine stays in memory, with its result, until its last handle is gone.
    auto final_suspend() noexcept {
        struct End {
            bool await_ready() noexcept { return false; }
            void await_suspend(Handle handle) noexcept { handle.promise().Finish(); }
            void await_resume() noexcept {}
        };
        return End();
    }
    void unhandled_exception() { this->error = std::current_exception(); }

    WaitAwaiter await_transform(Wait wait) { return {std::move(wait), *this}; }
    template <class U>
        requires std::is_base_of_v<TaskHandle, U>
    TaskAwaiter<U> await_transform(U task) {
        return {std::move(task), *this};
    }

private:
    using Handle = std::coroutine_handle<TaskPromise>;
};

template <class T = void> class [[nodiscard]] Task : public TaskHandle {
public:
    using ResultType = T;
    using promise_type = TaskPromise<Task>;
    using Begin = std::suspend_never;

    // The result of a finished task; rethrows what it threw.
    T Result() const {
        RethrowError();
        if constexpr (!std::is_void_v<T>) return *static_cast<TaskPromiseResult<T>*>(state)->result;
    }

private:
    friend promise_type;
    explicit Task(TaskState* shared) : TaskHandle(shared) {}
};

// A promise that is completed by hand, from any thread. Only the first completion counts; waiting tasks
// resume in the Tasks step.
template <class T> class Promise {
public:
    void Complete(T value) const {
        std::lock_guard lock(state->mutex);
        if (!state->isOver) state->value = std::move(value);
        state->isOver = true;
    }
    void Cancel() const { state->isOver = true; }
    bool IsOver() const { return state->isOver; }
    Task<T> Result(CancellationToken token = {}) const { return Await(state, std::move(token)); }

private:
    struct State {
        std::mutex mutex;
        std::optional<T> value;
        std::atomic<bool> isOver = false;
    };
    static Task<T> Await(std::shared_ptr<State> state, CancellationToken token) {
        co_await Until([state] { return state->isOver.load(); }, token);
        std::lock_guard lock(state->mutex);
        if (!state->value) throw Cancelled();
        co_return *state->value;
    }
    std::shared_ptr<State> state = std::make_shared<State>();
};

// Ends when all tasks have ended, and fails if any failed.
Task<> WhenAll(std::vector<TaskHandle> tasks);
// Returns the index of the first task to end, even if it failed. The others run on.
Task<int> WhenAny(std::vector<TaskHandle> tasks);

// Lets tasks in one at a time, in order of arrival: `auto turn = co_await oneByOne.Enter();`
class Semaphore {
public:
    using Turn = std::shared_ptr<void>; // once its last copy is gone, the next task may enter
    Task<Turn> Enter(CancellationToken token = {});

private:
    struct State {
        bool isTaken = false;
        std::vector<int> queue;
        int lastTicket = 0;
    };
    static Task<Turn> Await(std::shared_ptr<State> state, CancellationToken token);
    std::shared_ptr<State> state = std::make_shared<State>();
};

// A coroutine takes parameters by value and can't be a lambda: references and captures may dangle.
// The first one may be `*this` if its class is Kept, since the task keeps that object in memory.
template <class... A> constexpr bool OutliveWaits = true;
template <class First, class... A> constexpr bool OutliveWaits<First, A...> =
    (!std::is_reference_v<First> || std::is_convertible_v<std::remove_reference_t<First>*, const Kept*>) &&
    (!std::is_reference_v<A> && ...);

template <class T, class... A> struct std::coroutine_traits<Task<T>, A...> {
    static_assert(OutliveWaits<A...>,
                  "a task takes its parameters by value; its class derives from Kept, and it isn't a lambda");
    using promise_type = TaskPromise<Task<T>>;
};
