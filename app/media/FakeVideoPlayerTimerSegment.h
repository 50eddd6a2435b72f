// FakeVideoPlayerTimerSegment: a pause in a slide.
#pragma once

#include "app/media/FakeVideoPlayerSegmentView.h"

class FakeVideoPlayerTimerSegment : public FakeVideoPlayerSegmentView {
public:
    using FakeVideoPlayerSegmentView::FakeVideoPlayerSegmentView;
    static Held<FakeVideoPlayerTimerSegment> Instantiate() {
        return Make<FakeVideoPlayerTimerSegment>(Make<Element>(), /*hideOnAwake*/ true);
    }

    void Animate(const Callbacks& callbacks) override {
        Timer().OnStart(callbacks.onStart).OnComplete(callbacks.onTimerComplete);
    }
};
