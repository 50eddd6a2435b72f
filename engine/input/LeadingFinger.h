// LeadingFinger: which of the fingers on one thing moves it, be it a list, the map, a tile or a pen. It is
// the one that draws. Another one takes the lead only by drawing while the leader rests.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Vector.h"

#include <functional>
#include <map>
#include <optional>

class LeadingFinger {
public:
    static constexpr int Nobody = -1;
    // How far a way goes: beyond 1 the finger draws, and hasn't only slipped.
    using Measure = std::function<float(Vector2 way)>;

    // Places may be points of a page, if the measure knows them. By itself it takes them for pixels.
    explicit LeadingFinger(Measure drawn = &InSlips) : drawn(std::move(drawn)) {}

    void Add(int finger, Vector2 place); // it has come, and leads nothing yet
    void Lead(int finger);               // at once, as the first that takes a thing does
    bool Follow(int finger, Vector2 to); // tells whether it leads
    bool Remove(int finger);             // tells whether it was there
    void Clear() { *this = LeadingFinger(drawn); }

    int Leader() const { return leader; }
    bool HasChanged() const { return hasChanged; } // the leader, with the last finger that was followed
    bool HasDrawn() const { return drew > Clock::LongAgo; } // the leader, or it has only rested since it came
    bool IsOn(int finger) const { return fingers.contains(finger); }
    std::optional<Vector2> CameFrom(int finger) const; // or where it was when the leader last drew
    bool IsEmpty() const { return fingers.empty(); }
    Vector2 Way() const; // of the leader, since it took the lead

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
    Vector2 takenAt;
    double drew = Clock::LongAgo; // when the leader last did
};
