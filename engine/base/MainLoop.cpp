#include "engine/base/MainLoop.h"

#include "engine/base/Clock.h"
#include "engine/base/Pace.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

StepHook::StepHook(Step step, void (*work)(), int order) : step(step), work(work), order(order) {
    const auto runsEarlier = [&](const StepHook& other) {
        // Of hooks with the same step and order, the first one declared runs first.
        return std::pair(other.step, other.order) <= std::pair(step, order);
    };
    StepHook** link = &first; // the pointer that will lead to this hook
    while (*link && runsEarlier(**link)) link = &(*link)->next;
    next = *link;
    *link = this;
}

static const HandlerId pausing = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (isEntered)
        Clock::Pause();
    else
        Clock::Resume();
});

void MainLoop::RunStep(Step step) {
    currentStep = step;
    for (StepHook* hook = StepHook::first; hook; hook = hook->next) {
        if (hook->step != step) continue;
        try {
            hook->work();
        } catch (...) { ReportCaughtError(); }
    }
    Waits::Resume(step);
}

void MainLoop::RunFixedSteps() {
    fixedTimeLeft += Clock::FrameLength();
    while (fixedTimeLeft + Clock::Tolerance >= Clock::FixedStep) {
        RunStep(Step::Fixed);
        fixedTimeLeft -= Clock::FixedStep;
    }
}

void MainLoop::RunFrame() {
    // Stays the same for the whole frame, even if a window event pauses or resumes the clock.
    const bool isPaused = Clock::IsPaused();
    Clock::BeginFrame();
    RunStep(Step::Window);
    RunStep(Step::Sound);
    // While paused, touches stay in the queue, since no script is running that could handle them.
    if (!isPaused) RunStep(Step::Input);
    RunStep(Step::Films);
    RunStep(Step::Replies);
    if (!isPaused) {
        RunStep(Step::Started);
        RunStep(Step::Tasks);
        RunFixedSteps();
        for (int step = int(Step::Frame); step <= int(Step::Cleanup); ++step) RunStep(Step(step));
    }
    currentStep = Step::Outside;
}

float MainLoop::FixedStepProgress() {
    const auto share = float(fixedTimeLeft / Clock::FixedStep);
    return std::max(0.f, share); // Clock::Tolerance can make it slightly negative
}

void MainLoop::Run() {
    static constexpr int PausedRate = 20;
    Pace pace;
    while (!isQuitting) {
        RunFrame();
        if (!Clock::IsStepped()) pace.Hold(Clock::IsPaused() ? PausedRate : frameRate);
    }
}

void MainLoop::Close() {
    isClosing = true; // from now on, a task that begins to wait is cancelled
    Quitting();
    Waits::CancelAll();
    RunStep(Step::Close);
    currentStep = Step::Outside;
    Singletons::Empty();
    // Run may be called again, and then starts afresh.
    Clock::Resume();
    isClosing = false;
    isQuitting = false;
    fixedTimeLeft = 0;
}
