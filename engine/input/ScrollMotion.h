// ScrollMotion: how something scrolls along one axis. It follows a finger, keeps gliding for a while, and
// springs back if pulled past an end.
#pragma once

#include "engine/base/Vector.h"

#include <algorithm>
#include <cmath>
#include <optional>

class ScrollMotion {
public:
    float offset = 0; // how far it has scrolled
    float range = 0;  // the maximum offset
    float point = 1;  // the length of a page point in its units

    float Edge(float at) const { return std::clamp(at, 0.f, std::max(range, 0.f)); }

    void Hold();               // a finger is on it, and may still tap
    void Drag();               // follows the finger from now on
    void FollowTo(float way);  // how far the finger has moved since Drag
    void LetGo();              // glides on
    void GlideTo(float place); // and stops there
    bool GoOnBy(float way);    // by mouse wheel; false at its end
    void Stop() { state = State::Resting, goal.reset(); }

    void Advance(float seconds);
    void StayInside(); // if the range changed

    bool IsDragged() const { return state == State::Dragged; }
    bool IsResting() const { return state == State::Resting && offset == Edge(offset); }
    bool IsFast() const; // a touch would only stop it, not tap anything
    float Speed() const { return speed; }

    // How far a wheel scrolls things that only move sideways: most wheels only turn up and down.
    static float Sideways(Vector2 way) { return std::abs(way.x) > std::abs(way.y) ? way.x : way.y; }

private:
    void Glide(float seconds);
    void Measure(float seconds); // the finger's speed

    enum class State { Resting, Held, Dragged, Gliding } state = State::Resting;
    float held = 0;   // the unstretched offset where the finger grabbed it
    float before = 0; // the offset at the finger's last report
    float since = 0;  // how long ago that was
    float speed = 0;
    std::optional<float> goal;
};
