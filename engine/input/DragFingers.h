// DragFingers: the fingers on something draggable, such as a list, the map, a tile or a pen. One of them
// leads and moves it. A finger that only rests may be a thumb holding the tablet. See README.md.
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
    // Returns the length of a movement in slips. A slip is as far as a finger may move without dragging, so
    // anything above 1 is a drag.
    using Measure = std::function<float(Vector2 movement)>;

    // Positions are in pixels, unless the measure uses other units, such as page points.
    explicit DragFingers(Measure measure = &PixelsInSlips) : lengthInSlips(std::move(measure)) {}

    // The first finger leads right away. Returns whether this one is the first.
    bool AddAndLeadIfFirst(int finger, Vector2 position);
    // The finger may still be tapping, so it only leads once it drags.
    void Add(int finger, Vector2 position);
    void Lead(int finger);
    // Records where the finger is now, and returns whether it leads. A finger that drags takes the lead if
    // the leader is resting.
    bool Follow(int finger, Vector2 to);
    bool Remove(int finger); // returns whether the finger was one of these
    void Clear() { *this = DragFingers(lengthInSlips); }

    int Leader() const { return leader; }
    bool HasNewLeader() const { return hasNewLeader; } // whether the last Follow changed the leader
    // False if the leader has only rested.
    bool HasDragged() const { return lastDragTime > Clock::LongAgo; }
    bool IsOn(int finger) const { return fingers.contains(finger); }
    // Where the finger went down or, if the leader has dragged since, where the finger was at that moment.
    std::optional<Vector2> StartOf(int finger) const;
    bool IsEmpty() const { return fingers.empty(); }
    Vector2 LeaderMovement() const;       // since it took the lead
    Vector2 Step() const { return step; } // if the last Follow returned true: how far to move things

private:
    struct Finger {
        Vector2 restPosition; // where it went down, or was when the leader last dragged
        Vector2 position;
    };
    static float PixelsInSlips(Vector2 movement);
    // Compares the leader with another finger, which has moved by this many slips.
    bool IsLeaderResting(float otherLength) const;
    void TakeLead(int finger, Vector2 from);

    Measure lengthInSlips;
    std::map<int, Finger> fingers;
    int leader = Nobody;
    bool hasNewLeader = false;
    Vector2 leadFrom; // where the leader was when it took the lead
    Vector2 step;
    double lastDragTime = Clock::LongAgo; // when the leader last dragged
};
