#include "engine/motion/TweenState.h"

#include "engine/base/Clock.h"

#include <cmath>

double TweenState::WholeLength() const { return delay + (loops ? loops * length : INFINITY); }

void TweenState::GoTo(double moment) {
    if (over || owner.IsGone()) return;
    moment -= delay - Clock::Tolerance;
    if (moment < 0) return Rewind();
    int last = length > 0 && moment < length * (loops ? loops : INFINITY) ? int(moment / length) : loops - 1;
    bool atEnd = loops && moment >= length * loops;
    if (atEnd && complete) return;

    if (!begun) {
        begun = true;
        pass = last;
        Begin();
        Call(onStart);
    }
    for (; pass < last && !over; ++pass) {
        ShowPass(1);
        if (!backAndForth) ShowStart();
    }
    if (over) return;
    ShowPass(atEnd || length <= 0 ? 1 : std::max(0.0, moment - Clock::Tolerance - pass * length) / length);
    Call(onStep);
    complete = atEnd;
    if (complete) Call(onComplete);
}

void TweenState::ShowPass(double share) { Show(ease(backAndForth && pass % 2 ? 1 - share : share)); }

void TweenState::Rewind() {
    if (begun) ShowStart();
    pass = 0;
    complete = false;
}

void TweenState::Complete() {
    if (!loops) loops = pass + 1;
    GoTo(WholeLength());
    End();
}

void TweenState::End() {
    if (over) return;
    over = true;
    if (onEnd && !owner.IsGone()) Guarded(onEnd);
}

void TweenState::Call(const std::function<void()>& callback) const {
    if (callback && !over && !owner.IsGone()) Guarded(callback);
}
