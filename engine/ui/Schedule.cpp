#include "engine/ui/Schedule.h"

#include "engine/base/Clock.h"
#include "engine/ui/Panels.h"

ScheduledStep ScheduledStep::Add(State state) {
    state.pass = Panels::PassCount();
    state.wasInPanel = bool(state.element->GetPanel());
    ScheduledStep step;
    step.state = all.emplace_back(std::make_shared<State>(std::move(state)));
    return step;
}

void ScheduledStep::RunAll() {
    if (all.empty()) return;
    auto steps = std::exchange(all, {});
    std::erase_if(steps, [](auto& step) { return !step->Run(); });
    all.insert(all.begin(), steps.begin(), steps.end()); // before those added in the meantime
}

bool ScheduledStep::State::Run() {
    if (paused || owner.IsGone() || !element) return false;
    if (!element->GetPanel()) return !wasInPanel;
    wasInPanel = true;
    const double now = Clock::UnscaledTime();
    if (pass >= Panels::PassCount() || now + Clock::Tolerance < due) return true;
    if (until && until()) return false;
    Guarded(work);
    due = std::max(due + interval, now);
    return interval >= 0 && !paused;
}
