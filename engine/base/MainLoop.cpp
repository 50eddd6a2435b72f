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
    Clock::BeginFrame();
    for (Step now : {Step::Input, Step::Started, Step::Tasks}) Do(now);
    constexpr double hair = 1e-9; // steps of 1/60 s must not lose a fixed step to rounding
    for (fixedTimeLeft += Clock::FrameLength(); fixedTimeLeft + hair >= Clock::FixedStep;
         fixedTimeLeft -= Clock::FixedStep)
        Do(Step::Fixed);
    for (Step now = Step::Frame; now <= Step::Cleanup; now = Step(int(now) + 1)) Do(now);
    step = Step::Outside;
}

float MainLoop::ShareOfFixedStep() { return std::max(0.f, float(fixedTimeLeft / Clock::FixedStep)); }

void MainLoop::Run() {
    Pace pace;
    while (!quitting) {
        RunFrame();
        if (!Clock::IsStepped()) pace.Hold(frameRate);
    }
}

void MainLoop::Close() {
    closing = true; // from here on no wait begins
    Quitting();
    Waits::CancelAll();
    Do(Step::Close);
    step = Step::Outside;
    Singletons::Empty();
    closing = quitting = false;
    fixedTimeLeft = 0;
}
