// ScheduledStep: a callback that an element runs after a frame's styles and layout.
//
// There's always a full pass of both between Element::Schedule and the callback. A step waits until its
// element is in a panel, and is dropped once the element leaves it.
#pragma once

#include "engine/base/Kept.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

class Element;

class ScheduledStep {
public:
    void Cancel() const {
        if (state) state->isCancelled = true;
    }

private:
    friend class Element;
    friend class Panels;
    struct State {
        Ref<Element> element;
        Owner owner;
        std::function<void()> work;
        double due;           // in unscaled seconds
        double interval = -1; // in seconds; 0 for every frame, negative if the step only runs once
        std::function<bool()> until = {};
        int64_t passWhenAdded = 0; // Panels::PassCount() when the step was added
        bool isCancelled = false, wasInPanel = false;

        bool RunIfDue();
    };
    static ScheduledStep Add(State state);
    static void RunAll();

    std::shared_ptr<State> state;
    static inline std::vector<std::shared_ptr<State>> all;
};
