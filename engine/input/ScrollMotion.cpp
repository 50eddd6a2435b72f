#include "engine/input/ScrollMotion.h"

#include "engine/base/Maths.h"

// In points and seconds.
static constexpr float SlowingDown = 2;        // speed falls by a factor of e every 0.5 s
static constexpr float Following = 30;         // averages the speed over about 1/30 s
static constexpr float LongestSilence = 0.05f; // of a moving finger
static constexpr float Stretch = 0.45f;        // how much it follows a finger past an end
static constexpr float BackToEdge = 0.1f;      // roughly how long it takes to spring back
static constexpr float Rest = 8;               // anything slower is at rest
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
    if (to == from) return state == State::Gliding; // the wheel turn may still be going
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

// Frames can come faster than touch reports, so a frame without one doesn't mean the finger is resting.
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
