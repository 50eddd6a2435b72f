#include "engine/motion/TweenState.h"

#include "engine/base/Clock.h"

#include <cmath>

double TweenState::WholeLength() const {
    const bool isEndless = loops == 0;
    return isEndless ? INFINITY : delay + loops * length;
}

void TweenState::GoTo(double seconds) {
    if (isOver || owner.IsGone()) return;
    // Slightly more than has really passed: frame lengths add up to less than they should, and without this
    // tolerance, loops and the whole tween could end a frame late.
    const double sinceDelay = seconds - (delay - Clock::Tolerance);
    if (sinceDelay < 0) return Rewind();
    const bool isEndless = loops == 0;
    const bool isAtEnd = !isEndless && sinceDelay >= length * loops;
    if (isAtEnd && isComplete) return;

    const bool isWithinLoop = length > 0 && !isAtEnd; // otherwise, the end of the last loop is shown
    const int newLoopIndex = isWithinLoop ? int(sinceDelay / length) : loops - 1;
    if (!hasBegun) BeginInLoop(newLoopIndex);
    FinishLoopsBefore(newLoopIndex);
    if (isOver) return; // a callback has stopped it

    if (isWithinLoop) {
        // Below 0 if the loop has begun early, thanks to the tolerance.
        const double sinceLoopBegan = sinceDelay - Clock::Tolerance - loopIndex * length;
        ShowLoop(std::max(0.0, sinceLoopBegan) / length);
    } else {
        ShowLoop(1);
    }
    Call(onStep);
    isComplete = isAtEnd;
    if (isComplete) Call(onComplete);
}

void TweenState::BeginInLoop(int index) {
    hasBegun = true;
    loopIndex = index;
    Begin();
    Call(onStart);
}

// Shows the end of each loop that was still running or has been skipped, so that no callback in it is missed.
void TweenState::FinishLoopsBefore(int index) {
    while (loopIndex < index && !isOver) {
        ShowLoop(1);
        if (!isBackAndForth) ShowStart();
        ++loopIndex;
    }
}

void TweenState::ShowLoop(double progress) {
    const bool isGoingBack = isBackAndForth && loopIndex % 2 != 0;
    Show(ease(isGoingBack ? 1 - progress : progress));
}

void TweenState::Rewind() {
    if (hasBegun) ShowStart();
    loopIndex = 0;
    isComplete = false;
}

void TweenState::Complete() {
    if (loops == 0) loops = loopIndex + 1; // an endless one ends with the current loop
    GoTo(WholeLength());
    End();
}

void TweenState::End() {
    if (isOver) return;
    isOver = true;
    if (onEnd && !owner.IsGone()) Guarded(onEnd);
}

void TweenState::Call(const std::function<void()>& callback) const {
    if (callback && !isOver && !owner.IsGone()) Guarded(callback);
}
