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
    float pointLength = 1; // the length of a page point in its units

    float ClampToRange(float anyOffset) const { return std::clamp(anyOffset, 0.f, std::max(range, 0.f)); }

    void Hold();                   // a finger is on it, and may still tap
    void Drag();                   // follows the finger from now on
    void FollowTo(float movement); // how far the finger has moved since Drag
    void LetGo();                  // glides on
    void GlideTo(float newGoal);   // and stops there
    bool ScrollBy(float movement); // by mouse wheel; false at its end
    void Stop() {
        state = State::Resting;
        goal.reset();
    }

    void Advance(float seconds);
    void StayInside(); // if the range changed

    bool IsDragged() const { return state == State::Dragged; }
    bool IsResting() const { return state == State::Resting && offset == ClampToRange(offset); }
    bool IsFast() const; // a touch would only stop it, not tap anything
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
    float grabbedOffset = 0;  // where the finger grabbed it, as if it didn't resist past an end
    float measuredOffset = 0; // when the speed was last measured
    float timeSinceMeasured = 0;
    float speed = 0;
    std::optional<float> goal; // of GlideTo
};
