// FakeVideoPlayerTimerSegment: a pause in a slide.
#pragma once

#include "app/media/FakeVideoPlayerSegmentView.h"

class FakeVideoPlayerTimerSegment : public FakeVideoPlayerSegmentView {
public:
    using FakeVideoPlayerSegmentView::FakeVideoPlayerSegmentView;
    static Held<FakeVideoPlayerTimerSegment> Instantiate() {
        return Make<FakeVideoPlayerTimerSegment>(Make<Element>(), true);
    }

    void Animate(Callback, Callback onTimerComplete, Callback onStart) override {
        Timer().OnStart(std::move(onStart)).OnComplete(std::move(onTimerComplete));
    }
};
