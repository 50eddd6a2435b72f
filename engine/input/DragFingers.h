// DragFingers: the fingers on something draggable, such as a list, the map, a tile or a pen, and which one
// moves it. That's the one that drags: a thumb resting there is holding the tablet. See README.md.
//
//     void Slider::Hold(PointerDown& event) {
//         if (fingers.AddAndLeadIfFirst(event.pointer, event.position)) Grabbed();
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
    using Measure = std::function<float(Vector2 movement)>;

    // Positions are in pixels, unless the measure uses other units, such as page points.
    explicit DragFingers(Measure measure = &InSlips) : measure(std::move(measure)) {}

    bool AddAndLeadIfFirst(int finger, Vector2 position); // true if it's the first, which leads right away
    void Add(int finger, Vector2 position);               // if it might be a tap, only leads once it drags
    void Lead(int finger);
    // True if this finger leads. Dragging takes the lead if the leader is resting.
    bool Follow(int finger, Vector2 to);
    bool Remove(int finger); // true if it was there
    void Clear() { *this = DragFingers(measure); }

    int Leader() const { return leader; }
    bool HasNewLeader() const { return hasNewLeader; } // set by the last Follow
    // False if the leader has only rested.
    bool HasDragged() const { return lastDragTime > Clock::LongAgo; }
    bool IsOn(int finger) const { return fingers.contains(finger); }
    std::optional<Vector2> StartOf(int finger) const; // or where it was when the leader last dragged
    bool IsEmpty() const { return fingers.empty(); }
    Vector2 LeaderMovement() const;       // since it took the lead
    Vector2 Step() const { return step; } // of the last finger followed

private:
    struct Finger {
        Vector2 restPosition; // where it went down, or was when the leader last dragged
        Vector2 position;
    };
    static float InSlips(Vector2 movement);
    bool IsLeaderResting(float otherLengthInSlips) const; // compared to a finger that has moved this far

    Measure measure;
    std::map<int, Finger> fingers;
    int leader = Nobody;
    bool hasNewLeader = false;
    Vector2 leadFrom; // where the leader took the lead
    Vector2 step;
    double lastDragTime = Clock::LongAgo; // when the leader last dragged
};
