#include "engine/input/ScrollMotion.h"

#include "engine/base/Maths.h"

// In points and seconds.
static constexpr float SlowingDown = 2;        // the speed falls by e in half a second
static constexpr float Following = 30;         // the finger's speed counts for about a thirtieth of a second
static constexpr float LongestSilence = 0.05f; // of a finger that moves
static constexpr float Stretch = 0.45f;        // how much past an end it follows the finger
static constexpr float BackToEdge = 0.1f;      // how long it takes about
static constexpr float Rest = 8;               // slower is standing still
static constexpr float Fast = 60;

bool ScrollMotion::IsFast() const {
    return (state == State::Gliding || state == State::Dragged) && std::abs(speed) > Fast * point;
}

void ScrollMotion::Hold() {
    if (state == State::Gliding) state = State::Held;
}

void ScrollMotion::Drag() {
    state = State::Dragged;
    goal.reset();
    speed = since = 0;
    before = offset;
    held = Edge(offset) + (offset - Edge(offset)) / Stretch;
}

void ScrollMotion::FollowTo(float way) {
    const float wanted = held + way;
    offset = Edge(wanted) + (wanted - Edge(wanted)) * Stretch;
}

void ScrollMotion::LetGo() {
    if (state == State::Held) speed = 0;
    if (state != State::Resting) state = State::Gliding;
}

void ScrollMotion::GlideTo(float place) {
    state = State::Gliding;
    goal = place;
}

bool ScrollMotion::GoOnBy(float way) {
    const float from = Edge(goal ? *goal : offset), to = Edge(from + way);
    if (to == from) return state == State::Gliding; // the turn that brought it there may last longer
    GlideTo(to);
    return true;
}

void ScrollMotion::StayInside() {
    if (state == State::Resting) offset = Edge(offset);
}

void ScrollMotion::Advance(float seconds) {
    if (seconds <= 0 || state == State::Held) return;
    StayInside();
    if (state == State::Gliding) Glide(seconds);
    if (state == State::Dragged) Measure(seconds);
}

// A screen may show more pictures than the glass tells of fingers: one without news doesn't mean a rest.
void ScrollMotion::Measure(float seconds) {
    since += seconds;
    if (offset == before && since < LongestSilence) return;
    speed = Lerp((offset - before) / since, speed, std::exp(-Following * since));
    before = offset;
    since = 0;
}

void ScrollMotion::Glide(float seconds) {
    const float rest = goal ? *goal : Edge(offset);
    if (offset != rest) {
        offset = SmoothDamp(offset, rest, speed, BackToEdge, seconds);
        if (std::abs(offset - rest) < 0.5f * point) offset = rest, speed = 0;
    } else {
        const float left = std::exp(-SlowingDown * seconds);
        offset += speed * (1 - left) / SlowingDown;
        speed *= left;
    }
    if (std::abs(speed) < Rest * point && offset == (goal ? *goal : Edge(offset))) Stop();
}
