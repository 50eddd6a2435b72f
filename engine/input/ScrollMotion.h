// ScrollMotion: how something scrolls along one axis. It follows a finger, keeps gliding for a while, and
// springs back if pulled past an end.
#pragma once

#include "engine/base/Vector.h"

#include <algorithm>
#include <cmath>
#include <optional>

class ScrollMotion {
public:
    float offset = 0;      // how far it has scrolled
    float range = 0;       // the maximum offset
    float pointLength = 1; // the length of a page point, in the units of the offset

    float ClampToRange(float anyOffset) const { return std::clamp(anyOffset, 0.f, std::max(range, 0.f)); }

    void Hold(); // a finger has touched it, and may still tap
    void BeginDrag();
    void FollowTo(float movement); // since the drag began; positive if the finger has moved left or up
    void LetGo();                  // glides on
    void GlideTo(float newGoal);   // and stops there
    // By mouse wheel; right and down are positive. False if the view around it should scroll instead.
    bool ScrollBy(float movement);
    void Stop() {
        state = State::Resting;
        goal.reset();
    }

    void Advance(float seconds);
    void StayInside(); // if the range changed

    bool IsDragged() const { return state == State::Dragged; }
    bool IsResting() const { return state == State::Resting && offset == ClampToRange(offset); }
    bool IsFast() const; // so fast that a touch only stops it, and doesn't tap anything
    float Speed() const { return speed; }

    // How far a wheel scrolls things that only move sideways: most wheels only turn up and down.
    static float Sideways(Vector2 movement) {
        return std::abs(movement.x) > std::abs(movement.y) ? movement.x : movement.y;
    }

private:
    float RestingOffset() const { return goal ? *goal : ClampToRange(offset); } // where it comes to rest
    void Glide(float seconds);
    void SlowDown(float seconds);
    void MeasureSpeed(float seconds); // of the finger

    enum class State {
        Resting,
        Held,    // stopped by a finger while gliding
        Dragged, // follows a finger
        Gliding, // slows down by itself, or springs to a goal or back to an end
    } state = State::Resting;
    // What the offset would have been when the drag began if content didn't resist past an end.
    float startWithoutResistance = 0;
    float measuredOffset = 0; // the offset when the speed was last measured
    float timeSinceMeasured = 0;
    float speed = 0;
    std::optional<float> goal; // of GlideTo
};
