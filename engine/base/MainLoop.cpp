#include "engine/base/MainLoop.h"

#include "engine/base/Clock.h"
#include "engine/base/Pace.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

StepHook::StepHook(Step s, void (*w)(), int o) : step(s), work(w), order(o) {
    StepHook** place = &first;
    while (*place && ((*place)->step < step || ((*place)->step == step && (*place)->order <= order)))
        place = &(*place)->next;
    next = *place;
    *place = this;
}

static const HandlerId pausing =
    MainLoop::BackgroundEntered.Add([](bool isEntered) { isEntered ? Clock::Pause() : Clock::Resume(); });

void MainLoop::Do(Step now) {
    step = now;
    for (StepHook* hook = StepHook::first; hook; hook = hook->next)
        if (hook->step == now) {
            try {
                hook->work();
            } catch (...) { ReportCaughtError(); }
        }
    Waits::Resume(now);
}

void MainLoop::RunFrame() {
    const bool isPaused = Clock::IsPaused(); // for this whole frame, whatever the window does
    Clock::BeginFrame();
    for (Step now : {Step::Window, Step::Sound}) Do(now);
    if (!isPaused) Do(Step::Input); // touches wait, or paused games would miss them
    for (Step now : {Step::Films, Step::Replies}) Do(now);
    if (isPaused) return void(step = Step::Outside);
    for (Step now : {Step::Started, Step::Tasks}) Do(now);
    for (fixedTimeLeft += Clock::FrameLength(); fixedTimeLeft + Clock::Tolerance >= Clock::FixedStep;
         fixedTimeLeft -= Clock::FixedStep)
        Do(Step::Fixed);
    for (Step now = Step::Frame; now <= Step::Cleanup; now = Step(int(now) + 1)) Do(now);
    step = Step::Outside;
}

float MainLoop::ShareOfFixedStep() { return std::max(0.f, float(fixedTimeLeft / Clock::FixedStep)); }

void MainLoop::Run() {
    static constexpr int PausedRate = 20;
    Pace pace;
    while (!quitting) {
        RunFrame();
        if (!Clock::IsStepped()) pace.Hold(Clock::IsPaused() ? PausedRate : frameRate);
    }
}

void MainLoop::Close() {
    closing = true; // no new waits from here on
    Quitting();
    Waits::CancelAll();
    Do(Step::Close);
    step = Step::Outside;
    Singletons::Empty();
    Clock::Resume();
    closing = quitting = false;
    fixedTimeLeft = 0;
}
