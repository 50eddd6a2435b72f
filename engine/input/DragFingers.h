// DragFingers: the fingers on something that is dragged, and which of them moves it, be it a list, the map, a
// tile or a pen. It is the one that draws: a thumb that rests there holds the tablet. README.md tells more.
//
//     void Slider::Hold(PointerDown& event) {
//         if (fingers.Take(event.pointer, event.position)) Taken(); // the first one has it at once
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
    // How far a way goes: beyond 1 the finger draws, and hasn't only slipped.
    using Measure = std::function<float(Vector2 way)>;

    // Places may be points of a page, if the measure knows them. By itself it takes them for pixels.
    explicit DragFingers(Measure drawn = &InSlips) : drawn(std::move(drawn)) {}

    bool Take(int finger, Vector2 place); // tells whether it is the first there, which leads at once
    void Add(int finger, Vector2 place);  // to something that it may also tap: it leads once it draws
    void Lead(int finger);
    // Tells whether it leads. Another one takes the lead by drawing while the leader rests.
    bool Follow(int finger, Vector2 to);
    bool Remove(int finger); // tells whether it was there
    void Clear() { *this = DragFingers(drawn); }

    int Leader() const { return leader; }
    bool HasChanged() const { return hasChanged; } // the leader, with the last finger that was followed
    bool HasDrawn() const { return drew > Clock::LongAgo; } // the leader, or it has only rested since it came
    bool IsOn(int finger) const { return fingers.contains(finger); }
    std::optional<Vector2> CameFrom(int finger) const; // or where it was when the leader last drew
    bool IsEmpty() const { return fingers.empty(); }
    Vector2 Way() const;                  // of the leader, since it took the lead
    Vector2 Step() const { return step; } // of the last finger that was followed

private:
    struct Finger {
        Vector2 from, at; // where it came, or was when the leader last drew; and now
    };
    static float InSlips(Vector2 way);
    bool IsLeaderResting(float way) const; // beside a finger that has gone so far

    Measure drawn;
    std::map<int, Finger> fingers;
    int leader = Nobody;
    bool hasChanged = false;
    Vector2 takenAt, step;
    double drew = Clock::LongAgo; // when the leader last did
};
