// FakeVideoPlayerSegmentView: one step of a slide, with its own movement and time.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class FakeVideoPlayerSegmentView : public UIView {
public:
    using UIView::UIView;
    using Callback = std::function<void()>;

    // The id of all tweens in slides, by which a slide show pauses, resumes and stops them.
    static constexpr int FakeVideoTweenId = 12757;

    struct Timing { // in seconds
        float duration = 0, delay = 0;
        float speedUpTime = 0; // when a slider begins to go twice as fast; 0: it doesn't
        bool speaks = false;   // it has a voice of its own, and moves meanwhile
    };
    void SetData(const std::vector<GraphemeData>& graphemes, const Timing& timing);
    // How long it moves before its voice is heard, and again after that. Known once it has its data.
    virtual float SecondsAroundVoice() const { return 0; }

    struct Callbacks {
        Callback onAnimationComplete;
        Callback onTimerComplete; // the time of the segment is over
        Callback onStart;
    };
    virtual void Animate(const Callbacks& callbacks) = 0;
    virtual void LowerEmphasis() {}
    virtual void Reset() {}

protected:
    static Held<Element> NewElement();
    virtual void SetGraphemes(const std::vector<GraphemeData>&) {}
    Tween Timer(); // lasts as long as the segment, without its delay

    Timing timing;
};
