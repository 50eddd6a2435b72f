#include "engine/input/ScrollMotion.h"

#include "engine/base/Maths.h"

// In points and seconds.
static constexpr float SlowdownRate = 2;       // speed falls by a factor of e every 0.5 s
static constexpr float MeasuringRate = 30;     // averages the speed over about 1/30 s
static constexpr float MaxReportGap = 0.05f;   // between reports of a moving finger
static constexpr float ShareBeyondEnd = 0.45f; // past an end, content follows this share of a movement
static constexpr float SpringBackTime = 0.1f;  // roughly how long it takes to spring back
static constexpr float RestingSpeed = 8;       // anything slower is at rest
static constexpr float FastSpeed = 60;

bool ScrollMotion::IsFast() const {
    return (state == State::Gliding || state == State::Dragged) && std::abs(speed) > FastSpeed * pointLength;
}

void ScrollMotion::Hold() {
    if (state == State::Gliding) state = State::Held;
}

void ScrollMotion::BeginDrag() {
    state = State::Dragged;
    goal.reset();
    // Measures the finger's speed from here on.
    speed = 0;
    timeSinceMeasured = 0;
    measuredOffset = offset;

    // Past an end, the content resists the finger: see FollowTo. Undoing that resistance here keeps content
    // that's already past an end from jumping when it's grabbed.
    const float pastEnd = offset - ClampToRange(offset);
    startWithoutResistance = ClampToRange(offset) + pastEnd / ShareBeyondEnd;
}

void ScrollMotion::FollowTo(float movement) {
    const float offsetWithoutResistance = startWithoutResistance + movement;
    const float pastEnd = offsetWithoutResistance - ClampToRange(offsetWithoutResistance);
    offset = ClampToRange(offsetWithoutResistance) + pastEnd * ShareBeyondEnd;
}

void ScrollMotion::LetGo() {
    if (state == State::Held) speed = 0; // the finger stopped it
    if (state != State::Resting) state = State::Gliding;
}

void ScrollMotion::GlideTo(float newGoal) {
    state = State::Gliding;
    goal = newGoal;
}

bool ScrollMotion::ScrollBy(float movement) {
    const float from = ClampToRange(goal ? *goal : offset);
    const float to = ClampToRange(from + movement);
    // While it's still gliding to its end, it also uses up the rest of the wheel's turn, so that the view
    // around it doesn't start to scroll right away.
    const bool isAtEnd = to == from;
    if (isAtEnd) return state == State::Gliding;
    GlideTo(to);
    return true;
}

void ScrollMotion::StayInside() {
    if (state == State::Resting) offset = ClampToRange(offset);
}

void ScrollMotion::Advance(float seconds) {
    if (seconds <= 0 || state == State::Held) return;
    StayInside();
    if (state == State::Gliding) Glide(seconds);
    if (state == State::Dragged) MeasureSpeed(seconds);
}

// Frames can come faster than touch reports, so a frame without one doesn't mean the finger is resting.
void ScrollMotion::MeasureSpeed(float seconds) {
    timeSinceMeasured += seconds;
    if (offset == measuredOffset && timeSinceMeasured < MaxReportGap) return;
    const float newSpeed = (offset - measuredOffset) / timeSinceMeasured;
    const float oldShare = std::exp(-MeasuringRate * timeSinceMeasured);
    speed = Lerp(newSpeed, speed, oldShare);
    measuredOffset = offset;
    timeSinceMeasured = 0;
}

void ScrollMotion::Glide(float seconds) {
    // The content springs to its goal, or back to an end that it has passed. Without either, RestingOffset is
    // the current offset.
    const float target = RestingOffset();
    const bool isSpringing = offset != target;
    if (isSpringing) {
        offset = SmoothDamp(offset, target, speed, SpringBackTime, seconds); // changes the speed too
        if (std::abs(offset - target) < 0.5f * pointLength) {
            offset = target;
            speed = 0;
        }
    } else {
        SlowDown(seconds);
    }
    if (std::abs(speed) < RestingSpeed * pointLength && offset == RestingOffset()) Stop();
}

// Exact for any frame length, so it glides equally far at any frame rate.
void ScrollMotion::SlowDown(float seconds) {
    const float remainingShare = std::exp(-SlowdownRate * seconds);
    offset += speed * (1 - remainingShare) / SlowdownRate;
    speed *= remainingShare;
}
