// FakeVideoPlayerSoundSliderSegment: a word on a slider whose handle moves by itself, in sync with the voice.
#pragma once

#include "app/media/FakeVideoPlayerSegmentView.h"
#include "app/media/SoundSliderView.h"

class FakeVideoPlayerSoundSliderSegment : public FakeVideoPlayerSegmentView {
public:
    using FakeVideoPlayerSegmentView::FakeVideoPlayerSegmentView;
    static Held<FakeVideoPlayerSoundSliderSegment> Instantiate(bool hideOnAwake = false) {
        return Make<FakeVideoPlayerSoundSliderSegment>(NewElement(), hideOnAwake);
    }

    void Animate(const Callbacks& callbacks) override;
    void LowerEmphasis() override { Dim(); }
    void Reset() override;

    void Dim() { slider->Dim(FakeVideoTweenId); }
    void Undim() { slider->Undim(FakeVideoTweenId); }
    void ResetProgress() { slider->SetProgress(0); } // only moves the handle back, unlike Reset
    void Pulse(Callback onComplete = {});
    void Reanimate(float seconds); // moves the handle through the word again
    void ShowFeedback(bool isCorrect, const TweenId& tweenId);
    void ShowHandleWithTutorialHand();
    void HideHandle();

protected:
    void SetGraphemes(const std::vector<GraphemeData>& graphemes) override;

private:
    static constexpr double LinesAnimationDuration = 0.2;
    static constexpr float LinesAnimationOffsetX = 24;

    void CreateFeedbackOverlay(const Ref<Element>& container);
    Ref<Element> AddPart(const char* className, const Ref<Element>& parent);
    Tween SlideTo(float progress, double seconds);
    void OnStart();
    void OnComplete();
    void StopAnimating();
    void BounceHandle();
    void PlayLinesAnimation(); // lines fly out on both sides of the slider as it pulses

    Held<SoundSliderView> slider;
    Callbacks currentCallbacks; // of the last call to Animate
    Ref<Element> linesLeft, linesRight, feedbackOverlay, correctIcon, incorrectIcon;
    Tween linesAnimation;
};
