// WiredEvent: an event that a scene or a template connects to methods of scripts by their names.
//
//     <CanvasButton clicked="#Lesson Panel.StartTaskMsg(3) #Bell.RingMsg"/>
//
// An argument is a whole number, true or false, or a 'text'. Handlers that code adds stand beside the wired
// ones: Clear takes only theirs away.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Object.h"

class WiredEvent : public Event<> {
public:
    void Raise() const; // the wired calls first
    void operator()() const { Raise(); }

private:
    friend struct Field<WiredEvent>;
    struct Call {
        Ref<Object> object;
        std::string message;
        std::any argument;
    };
    std::vector<Call> calls;
};

template <> struct Field<WiredEvent> {
    static void Visit(Archive& archive, WiredEvent& event);
};
