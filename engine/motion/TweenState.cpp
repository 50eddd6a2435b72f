#include "engine/motion/TweenState.h"

#include "engine/base/Clock.h"

#include <cmath>

double TweenState::WholeLength() const {
    const bool isEndless = loops == 0;
    return isEndless ? INFINITY : delay + loops * length;
}

void TweenState::GoTo(double seconds) {
    if (hasEnded || owner.IsGone()) return;
    // The time since the delay. Frame lengths add up to slightly less than they should, so without a
    // tolerance, each loop could end a frame late.
    const double withTolerance = seconds - (delay - Clock::Tolerance);
    if (withTolerance < 0) return Rewind();
    const bool isEndless = loops == 0;
    const bool isPastLastLoop = !isEndless && withTolerance >= length * loops;
    if (isPastLastLoop && isComplete) return;

    const bool isWithinLoop = length > 0 && !isPastLastLoop;
    const int lastLoopIndex = loops - 1;
    const int newLoopIndex = isWithinLoop ? int(withTolerance / length) : lastLoopIndex;
    if (!hasBegun) BeginInLoop(newLoopIndex);
    AdvanceToLoop(newLoopIndex);
    if (hasEnded) return; // a callback has stopped the tween

    if (isWithinLoop) {
        // Slightly below 0 if the loop has only begun because of the tolerance.
        const double sinceLoopBegan = withTolerance - Clock::Tolerance - loopIndex * length;
        ShowLoop(std::max(0.0, sinceLoopBegan) / length);
    } else {
        ShowLoop(1); // the end of the last loop
    }
    Call(onStep);
    isComplete = isPastLastLoop;
    if (isComplete) Call(onComplete);
}

void TweenState::BeginInLoop(int index) {
    hasBegun = true;
    loopIndex = index;
    Begin();
    Call(onStart);
}

// Shows the end of each loop on the way, so that no callback in it is missed.
void TweenState::AdvanceToLoop(int index) {
    while (loopIndex < index && !hasEnded) {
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
    if (hasEnded) return;
    hasEnded = true;
    if (onEnd && !owner.IsGone()) Guarded(onEnd);
}

void TweenState::Call(const std::function<void()>& callback) const {
    if (callback && !hasEnded && !owner.IsGone()) Guarded(callback);
}
