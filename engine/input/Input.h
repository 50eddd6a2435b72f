// Input: the current state of the keys and of the fingers on the screen, including the mouse.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerLayer.h"

#include <string>
#include <string_view>
#include <vector>

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger;       // a small number, reused later; the mouse is 0
    Vector2 position; // in device pixels from the bottom left
    TouchPhase phase;
    // The points that the finger passed through in this frame, up to its position; many on a slow screen.
    // Empty while the finger rests.
    std::vector<Vector2> path;
    Vector2 downPosition;
    double downTime = 0;
    double liftTime = 0;       // when it really lifted, slightly before the app sees it
    bool isTapIgnored = false; // may drag but not tap, see PointerLayer::ignoresTapAt

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
    double Seconds() const; // how long it's been down
    bool IsBrief() const;   // so far; a thumb holding the device stays longer
    bool IsTap() const;     // lifted quickly, near where it went down
};

struct Key {
    std::string name; // "A", "Left", "Backspace", "Return"
    bool shift = false, control = false;
    bool isHeld = false; // it's held down and repeating
};

class Input {
public:
    // Every finger on the screen, whatever it touches, in the order they went down. A lifted one stays for
    // that frame.
    static const std::vector<Touch>& Touches();
    static const Touch* Find(int finger); // null if it isn't on the screen
    static bool IsFirstTouchNew();        // whether the first of Touches() went down in this frame
    static bool HasTouchScreen();
    // How far a child's finger may slip during a tap, in pixels. Any further is a drag or scroll.
    static float MaxSlip();
    static bool HasMoved(Vector2 from, Vector2 to) { return (to - from).Length() > MaxSlip(); }
    static constexpr double MaxTapPause = 0.4; // seconds between taps meant for the same thing
    // Whether part of a page or canvas can be touched at this position.
    static bool IsOverUi(Vector2 position);
    static bool IsOverDocument(Vector2 position); // pages only; they're above all canvases
    // While off, only one finger can tap at a time. A resting thumb doesn't count.
    static void SetMultiTouch(bool on);

    // Mouse only.
    static constexpr int Mouse = 0; // its number among the fingers
    static Vector2 MousePosition();
    static bool IsMousePressed(); // in this frame
    static bool IsMouseHeld();
    static bool IsMouseReleased(); // in this frame

    // A mouse wheel or two-finger trackpad scroll that isn't over a page or canvas: the view moves this many
    // pixels right and down.
    static inline Event<Vector2> WheelTurned;

    // Whether the named key went down or repeated in this frame.
    static bool IsKeyPressed(std::string_view name);

    // For whatever has the focus: keys, and text as the system's keyboard composes it.
    static inline Event<const Key&> KeyPressed;
    static inline Event<const std::string&> Typed;

    // Pass finger and key events to the next frame. Called by SystemEvents and by `play`, which has no
    // screen. A finger that goes down and straight up again still lasts one frame.
    static void AddFingerEvent(int finger, PointerPhase phase, Vector2 position);
    static void TurnWheel(Vector2 position, Vector2 notches); // right and down
    static void Press(Key key);
    static void Type(std::string text);
};
