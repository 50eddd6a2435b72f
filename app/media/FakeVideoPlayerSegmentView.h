// FakeVideoPlayerSegmentView: one part of a slide in a SlideShow, with its own animation and timing.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class FakeVideoPlayerSegmentView : public UIView {
public:
    using UIView::UIView;
    using Callback = std::function<void()>;

    // The id of all tweens in slides. Slide shows use it to pause, resume and stop them.
    static constexpr int FakeVideoTweenId = 12757;

    struct Timing { // in seconds
        float duration = 0, delay = 0;
        float speedUpTime = 0; // when a slider starts moving twice as fast; 0 means never
        bool speaks = false;   // has its own voice clip and moves while it plays
    };
    void SetData(const std::vector<GraphemeData>& graphemes, const Timing& timing); // only call this once
    // How long it moves before its voice clip starts and after it ends. Only valid after SetData.
    virtual float SecondsOnEachSideOfVoice() const { return 0; }

    struct Callbacks {
        Callback onAnimationComplete;
        Callback onTimerComplete; // the segment's time is up
        Callback onStart;
    };
    // Starts the movement, after its delay. Overrides have to call onTimerComplete, which starts the next
    // segment.
    virtual void Animate(const Callbacks& callbacks) = 0;
    virtual void LowerEmphasis() {} // fades it, so that others stand out; unused so far
    virtual void Reset() {}         // makes it look as it did before it moved

protected:
    static Held<Element> NewElement();
    virtual void SetGraphemes(const std::vector<GraphemeData>&) {} // builds the segment's content
    Tween Timer(); // lasts as long as the segment, not counting its delay

    Timing timing;
};
