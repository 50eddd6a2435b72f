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
    void Pause() const { // permanently
        if (state) state->paused = true;
    }

private:
    friend class Element;
    friend class Panels;
    struct State {
        Ref<Element> element;
        Owner owner;
        std::function<void()> work;
        double due, interval = -1; // in unscaled seconds; without an interval, it runs once
        std::function<bool()> until = {};
        int64_t pass = 0; // the latest one when Schedule was called
        bool paused = false, wasInPanel = false;

        bool Run(); // returns false once it's over
    };
    static ScheduledStep Add(State state);
    static void RunAll();

    std::shared_ptr<State> state;
    static inline std::vector<std::shared_ptr<State>> all;
};
