// Events of elements. An event runs down from the root to its target, then up again.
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

// Which part of an event's way a handler hears: on the way down, at the target itself, on the way up.
enum class Phase : uint8_t { Down, Own, Up };

struct UiEvent {
    static constexpr Phase Heard = Phase::Up; // unless the handler says otherwise

    Ref<Element> target;  // the innermost element that it happened to
    Ref<Element> current; // whose handler is running

    void Stop() { stopped = true; } // at once: no further handler hears it
    bool IsStopped() const { return stopped; }

private:
    bool stopped = false;
};

struct PointerEvent : UiEvent {
    int pointer = 0;  // a finger, or the mouse, which is 0
    Vector2 position; // in the panel
};
struct PointerDown : PointerEvent {};
struct PointerMove : PointerEvent {};
struct PointerUp : PointerEvent {};
struct PointerCancel : PointerEvent {}; // the press ends without a click
struct PointerLeave : PointerEvent {    // went outside of the element and all in it
    static constexpr Phase Heard = Phase::Own;
};
struct CaptureGained : PointerEvent {};
struct CaptureLost : PointerEvent {}; // for any reason, a release too

// Down and up over the same element, wherever the finger was in between.
struct Click : PointerEvent {
    bool IsBrief() const; // a thumb that holds the device stays longer
};

struct FocusIn : UiEvent {};
struct FocusOut : UiEvent {};

// Raised inside the call that sets another value.
template <class T> struct ValueChanged : UiEvent { T before, now; };

// After a layout that gave the element another place or size, the first one included.
struct GeometryChanged : UiEvent {
    static constexpr Phase Heard = Phase::Own;
    Rect box; // in its parent
};

// A text has been laid out. A handler may move the corners of its letters.
struct TextLaidOut : UiEvent {
    static constexpr Phase Heard = Phase::Own;
    Vector2 place;                     // of the text in the element
    std::span<std::array<Vector2, 4>> quads; // from there, one for each character but line breaks
};

// A property has arrived. With Phase::Up an element also hears those of the elements in it.
struct TransitionEnd : UiEvent {
    static constexpr Phase Heard = Phase::Own;
    Property property;
};
