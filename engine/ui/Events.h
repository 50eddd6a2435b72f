// Element events. An event travels down from the root to its target, then back up.
//
//     button->On<Click>(*this, [this](Click&) { Close(); });
#pragma once

#include "engine/base/Kept.h"
#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <span>

class Element;
enum class Property : uint8_t;

// When a handler receives an event: on its way down, only at the target, or on its way up. Down and Up also
// include the target.
enum class Phase : uint8_t { Down, Target, Up };

struct UiEvent {
    static constexpr Phase DefaultPhase = Phase::Up; // unless the handler asks for another one

    Ref<Element> target;  // the innermost element it happened to
    Ref<Element> current; // the element whose handler is running

    void Stop() { stopped = true; } // immediately; no other handler receives it
    bool IsStopped() const { return stopped; }

private:
    bool stopped = false;
};

struct PointerEvent : UiEvent {
    int pointer = 0;  // the finger's number; 0 is the mouse
    Vector2 position; // on the panel
};
struct PointerDown : PointerEvent {};
struct PointerMove : PointerEvent {};
struct PointerUp : PointerEvent {};
struct PointerCancel : PointerEvent {}; // the press ends without a click
struct PointerLeave : PointerEvent {    // the pointer left the element and everything in it
    static constexpr Phase DefaultPhase = Phase::Target;
};
struct CaptureGained : PointerEvent {};
struct CaptureLost : PointerEvent {}; // for any reason, including a release

// Pressed and released over the same element, wherever the finger was in between.
struct Click : PointerEvent {
    bool IsBrief() const; // false for a thumb holding the device, which stays longer
};

struct FocusIn : UiEvent {};
struct FocusOut : UiEvent {};

// Raised during the call that changes the value.
template <class T> struct ValueChanged : UiEvent {
    T previousValue, newValue;
};

// Raised after a layout that changed the element's place or size, including the first one.
struct GeometryChanged : UiEvent {
    static constexpr Phase DefaultPhase = Phase::Target;
    Rect box; // in its parent
};

// Raised when text has been laid out. Handlers may move the corners of its letters.
struct TextLaidOut : UiEvent {
    static constexpr Phase DefaultPhase = Phase::Target;
    Vector2 position;                        // the text's position in the element
    std::span<std::array<Vector2, 4>> quads; // relative to that, one per character except line breaks
};

// Raised when a property reaches its new value. With Phase::Up, handlers also get inner elements' events.
struct TransitionEnd : UiEvent {
    static constexpr Phase DefaultPhase = Phase::Target;
    Property property;
};
