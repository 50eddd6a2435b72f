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
    // Runs the steps in order, and drops each one that doesn't have to run again.
    std::erase_if(steps, [](auto& step) {
        bool mustRunAgain = false; // stays false if the step's condition throws
        Guarded([&] { mustRunAgain = step->RunIfDue(); });
        return !mustRunAgain;
    });
    all.insert(all.begin(), steps.begin(), steps.end()); // before those added in the meantime
}

// Returns whether it still has to run, or to run again.
bool ScheduledStep::State::RunIfDue() {
    if (isCancelled || owner.IsGone() || !element) return false;
    // A step waits until its element is in a panel, and ends once the element has left it.
    if (!element->GetPanel()) return !wasInPanel;
    wasInPanel = true;

    const double now = Clock::UnscaledTime();
    // The step waits for a full pass, since it may rely on the new styles and boxes.
    const bool hadPass = Panels::PassCount() > passWhenAdded;
    const bool isDue = now + Clock::Tolerance >= due;
    if (!hadPass || !isDue) return true;
    if (until && until()) return false;
    Guarded(work);
    const bool repeats = interval >= 0;
    if (!repeats || isCancelled) return false; // `work` may have cancelled the step
    // If a long frame has missed some runs, they aren't made up for.
    due = std::max(due + interval, now);
    return true;
}
