// Input: the fingers on the screen, the mouse among them, and the keys, as they are in this frame.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerLayer.h"

#include <string>
#include <string_view>
#include <vector>

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger;       // a small number that is used again; the mouse is 0
    Vector2 position; // in device pixels from the bottom left
    TouchPhase phase;
    // Its places in this frame, up to its position: on a slow screen that is a long way. Empty while the
    // finger rests.
    std::vector<Vector2> way;
    Vector2 from;           // where it came down
    double since = 0;       // when it did
    double until = 0;       // when it was lifted, of which the app may hear a moment later
    bool isLeftOut = false; // unless it draws: PointerLayer::leavesOutTapAt

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
    double Seconds() const; // for which it has been there
    bool IsBrief() const;   // so far: a thumb that holds the device stays longer
    bool IsTap() const;     // it is lifted after a moment, about where it came down
};

struct Key {
    std::string name; // "A", "Left", "Backspace", "Return"
    bool shift = false, control = false;
    bool isHeld = false; // it went down before, and repeats
};

class Input {
public:
    // Every finger on the screen, whatever lies on top, in the order in which they went down. One that was
    // lifted stays for that frame.
    static const std::vector<Touch>& Touches();
    static const Touch* Find(int finger); // none if it isn't on the screen
    static bool IsFirstTouchNew();
    static bool HasTouchScreen();
    // How far a child's finger may slip while it taps, in pixels: one that goes further drags or scrolls.
    static float LongestSlip();
    static bool HasLeft(Vector2 from, Vector2 to) { return (to - from).Length() > LongestSlip(); }
    static constexpr double LongestPause = 0.4; // in seconds, between two taps that mean the same
    // Whether a page or a canvas takes what happens there.
    static bool IsOverUi(Vector2 position);
    static bool IsOverDocument(Vector2 position); // which lies over all canvases
    // While it is off, fingers tap one after another. A thumb that rests is in nobody's way.
    static void SetMultiTouch(bool on);

    // The mouse alone.
    static Vector2 MousePosition();
    static bool IsMousePressed(); // in this frame
    static bool IsMouseHeld();
    static bool IsMouseReleased(); // in this frame

    // The mouse's wheel, or two fingers on a trackpad, where neither page nor canvas lies: the view goes on
    // by so many pixels to the right and downwards.
    static inline Event<Vector2> WheelTurned;

    // Keys that went down in this frame, or repeat, by their names.
    static bool IsKeyPressed(std::string_view name);

    // For whoever has the focus: keys, and texts as the system's keyboard makes them.
    static inline Event<const Key&> KeyPressed;
    static inline Event<const std::string&> Typed;

    // Report what people do with fingers and keys: SystemEvents calls them, and so does `play`, which has no
    // screen; it counts from the next frame on. A finger that goes down and up at once is there for a frame.
    static void Point(int finger, PointerPhase phase, Vector2 position);
    static void TurnWheel(Vector2 position, Vector2 notches); // to the right and downwards
    static void Press(Key key);
    static void Type(std::string text);
};
