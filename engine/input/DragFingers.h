// DragFingers: the fingers on something draggable, such as a list, the map, a tile or a pen, and which one
// moves it. That's the one that drags: a thumb resting there is holding the tablet. See README.md.
//
//     void Slider::Hold(PointerDown& event) {
//         if (fingers.Take(event.pointer, event.position)) Grabbed(); // the first one has it at once
//     }
//     void Slider::Drag(PointerMove& event) {
//         if (fingers.Follow(event.pointer, event.position)) MoveBy(fingers.Step());
//     }
//     void Slider::LetGo(CaptureLost& event) {
//         if (fingers.Remove(event.pointer) && fingers.IsEmpty()) Released();
//     }
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Vector.h"

#include <functional>
#include <map>
#include <optional>

class DragFingers {
public:
    static constexpr int Nobody = -1;
    // Measures a movement: above 1, it's a drag and not just a slip.
    using Measure = std::function<float(Vector2 way)>;

    // Positions are in pixels, unless the measure uses other units, such as page points.
    explicit DragFingers(Measure measure = &InSlips) : measure(std::move(measure)) {}

    bool Take(int finger, Vector2 place); // true if it's the first, which leads right away
    void Add(int finger, Vector2 place);  // if it might be a tap, only leads once it drags
    void Lead(int finger);
    // True if this finger leads. Dragging takes the lead if the leader is resting.
    bool Follow(int finger, Vector2 to);
    bool Remove(int finger); // true if it was there
    void Clear() { *this = DragFingers(measure); }

    int Leader() const { return leader; }
    bool HasChanged() const { return hasChanged; } // whether the last Follow changed leaders
    // False if the leader has only rested.
    bool HasDragged() const { return lastDrag > Clock::LongAgo; }
    bool IsOn(int finger) const { return fingers.contains(finger); }
    std::optional<Vector2> CameFrom(int finger) const; // or its position when the leader last dragged
    bool IsEmpty() const { return fingers.empty(); }
    Vector2 Way() const;                  // the leader's, since it took the lead
    Vector2 Step() const { return step; } // of the last finger followed

private:
    struct Finger {
        Vector2 from, at; // where it went down or was at the leader's last drag; and now
    };
    static float InSlips(Vector2 way);
    bool IsLeaderResting(float way) const; // compared to a finger that has moved this far

    Measure measure;
    std::map<int, Finger> fingers;
    int leader = Nobody;
    bool hasChanged = false;
    Vector2 takenAt, step;
    double lastDrag = Clock::LongAgo; // when the leader last dragged
};
