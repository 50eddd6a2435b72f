// WiredEvent: an event that a scene or template connects to script methods by name.
//
//     <CanvasButton clicked="#Lesson Panel.StartTaskMsg(3) #Bell.RingMsg"/>
//
// Scripts list these methods in Handlers(). An argument is a whole number, true, false or 'text'. Code can
// add its own handlers; Clear removes only those, not the wired calls.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Object.h"

#include <optional>

class WiredEvent : public Event<> {
public:
    void Raise() const; // runs the wired calls first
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

private:
    static void Read(Archive& archive, WiredEvent& event);
    // Adds the call that begins at this "#" and returns where it ends. If it's wrong, reports that and
    // returns nothing.
    static std::optional<size_t> ReadCall(const std::string& text, size_t begin, Archive& archive,
                                          WiredEvent& event);
    static void Write(Archive& archive, const WiredEvent& event);
};
