// ScrollMotion: how something scrolls along one axis. It follows a finger, goes on for a while by itself, and
// comes back if it was pulled past an end.
#pragma once

#include "engine/base/Vector.h"

#include <algorithm>
#include <cmath>
#include <optional>

class ScrollMotion {
public:
    float offset = 0; // how far it has moved towards its end
    float range = 0;  // how far it can move
    float point = 1;  // how long a page's point is in its units

    float Edge(float at) const { return std::clamp(at, 0.f, std::max(range, 0.f)); }

    void Hold();               // a finger is on it, and may still tap
    void Drag();               // it follows the finger from now on
    void FollowTo(float way);  // that has moved so far since
    void LetGo();              // and goes on by itself
    void GlideTo(float place); // and rests there
    bool GoOnBy(float way);    // as a wheel turns; false at its end
    void Stop() { state = State::Resting, goal.reset(); }

    void Advance(float seconds);
    void StayInside(); // the range has changed

    bool IsDragged() const { return state == State::Dragged; }
    bool IsResting() const { return state == State::Resting && offset == Edge(offset); }
    bool IsFast() const; // a finger stops what is faster, and taps what is slower
    float Speed() const { return speed; }

    // How far a wheel scrolls what only goes sideways: most wheels turn upright.
    static float Sideways(Vector2 way) { return std::abs(way.x) > std::abs(way.y) ? way.x : way.y; }

private:
    void Glide(float seconds);
    void Measure(float seconds); // how fast the finger moves

    enum class State { Resting, Held, Dragged, Gliding } state = State::Resting;
    float held = 0;   // the offset where the finger has taken it, without what is past an end
    float before = 0; // the offset when the finger was last heard of
    float since = 0;  // how long that is ago
    float speed = 0;
    std::optional<float> goal;
};
