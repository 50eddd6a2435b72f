#include "engine/ui/Schedule.h"

#include "engine/base/Clock.h"
#include "engine/ui/Panels.h"

ScheduledStep ScheduledStep::Add(State state) {
    state.passWhenAdded = Panels::PassCount();
    state.wasInPanel = bool(state.element->GetPanel());
    ScheduledStep step;
    step.state = all.emplace_back(std::make_shared<State>(std::move(state)));
    return step;
}

void ScheduledStep::RunAll() {
    if (all.empty()) return;
    auto steps = std::exchange(all, {});
    // Runs each step, then drops those that are over. A step whose condition throws is over, too.
    std::erase_if(steps, [](auto& step) {
        bool mustRunAgain = false;
        Guarded([&] { mustRunAgain = step->RunIfDue(); });
        return !mustRunAgain;
    });
    all.insert(all.begin(), steps.begin(), steps.end()); // before those added in the meantime
}

// Returns whether it still has to run, or to run again.
bool ScheduledStep::State::RunIfDue() {
    if (isCancelled || owner.IsGone() || !element) return false;
    if (!element->GetPanel()) return !wasInPanel; // it waits to enter one, and ends after leaving it
    wasInPanel = true;

    const double now = Clock::UnscaledTime();
    const bool hadPass = Panels::PassCount() > passWhenAdded;
    const bool isDue = now + Clock::Tolerance >= due;
    if (!hadPass || !isDue) return true;
    if (until && until()) return false;
    Guarded(work);
    const bool repeats = interval >= 0;
    if (!repeats || isCancelled) return false; // its own work may have cancelled it
    due = std::max(due + interval, now);
    return true;
}
