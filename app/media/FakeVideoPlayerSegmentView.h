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

    // In seconds. What speaks itself moves for as long as it is heard.
    void SetData(const std::vector<GraphemeData>& graphemes, float animationDuration, float animationDelay,
                 float animationSpeedUpTime, bool speaks = false);
    // How long it moves before its voice is heard, and again after that. Known once it has its data.
    virtual float SecondsAroundVoice() const { return 0; }

    // onTimerComplete: the time of the segment is over.
    virtual void Animate(Callback onAnimationComplete, Callback onTimerComplete, Callback onStart) = 0;
    virtual void LowerEmphasis() {}
    virtual void Reset() {}

protected:
    static Held<Element> NewElement();
    virtual void SetGraphemes(const std::vector<GraphemeData>&) {}
    Tween Timer(); // lasts as long as the segment, without its delay

    float AnimationDuration = 0, AnimationDelay = 0, AnimationSpeedUpTime = 0;
    bool Speaks = false;
};
