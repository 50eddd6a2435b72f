// ScheduledStep: a callback that an element runs after the styles and layout of a frame.
//
// Between Element::Schedule and the callback lies a pass of both. A step waits until its element is in a
// panel, and is dropped when the element has left it.
#pragma once

#include "engine/base/Kept.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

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
        int64_t pass = 0; // in which Schedule was called
        bool paused = false, wasInPanel = false;

        bool Run(); // false if it is over
    };
    static ScheduledStep Add(State state);
    static void RunAll();

    std::shared_ptr<State> state;
    static inline std::vector<std::shared_ptr<State>> all;
};
