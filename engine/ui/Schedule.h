// ScheduledStep: what an element runs after a frame's styles and layout.
//
// Between the asking and the step lies a pass of styles and layout. A step waits until its element is in a
// panel, and is dropped when the element has left it.
#pragma once

#include "engine/base/Kept.h"

#include <functional>
#include <memory>

class Element;

class ScheduledStep {
public:
    void Pause() const { // for good
        if (state) state->paused = true;
    }

private:
    friend class Element;
    friend class Panels;
    struct State {
        Ref<Element> element;
        Owner owner;
        std::function<void()> work;
        double due, interval = -1; // in unscaled seconds; without an interval it runs once
        std::function<bool()> until = {};
        int64_t pass = 0; // in which it was asked for
        bool paused = false, wasInPanel = false;

        bool Run(); // false if it is over
    };
    static ScheduledStep Add(State state);
    static void RunAll();

    std::shared_ptr<State> state;
    static inline std::vector<std::shared_ptr<State>> all;
};
