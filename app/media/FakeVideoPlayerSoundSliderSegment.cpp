#include "app/media/FakeVideoPlayerSoundSliderSegment.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

#include <algorithm>

using Motion = UIElementTweenExtensions;

void FakeVideoPlayerSoundSliderSegment::SetGraphemes(const std::vector<GraphemeData>& graphemes) {
    const bool hasMarkers = std::ranges::any_of(graphemes, [](const GraphemeData& grapheme) {
        return grapheme.bottomStyle != GraphemeBottomStyle::None;
    });
    slider = SoundSliderView::Instantiate();
    slider->SetSoundSliderStyles(
        {.graphemeData = graphemes,
         .type = hasMarkers ? SoundSliderType::Normal : SoundSliderType::NoBottomMarkers,
         .HasTutorialHand = true});
    slider->SetInteractable(false);
    slider->SetTutorialHandScale(1.5f);

    auto container = TopElement->Q("Container");
    linesLeft = AddPart("particle-lines", container);
    linesLeft->AddClass("particle-lines--rotated");
    container->Add(slider->Top());
    linesRight = AddPart("particle-lines", container);
    CreateFeedbackOverlay(container);
}

void FakeVideoPlayerSoundSliderSegment::CreateFeedbackOverlay(const Ref<Element>& container) {
    feedbackOverlay = AddPart("sound-slider-feedback-overlay", container);
    incorrectIcon = AddPart("sound-slider-feedback-overlay__incorrect", feedbackOverlay);
    correctIcon = AddPart("sound-slider-feedback-overlay__correct", feedbackOverlay);
    feedbackOverlay->SetDisplayed(false);
}

Ref<Element> FakeVideoPlayerSoundSliderSegment::AddPart(const char* className, const Ref<Element>& parent) {
    auto part = parent->Add<Element>();
    part->AddClass(className);
    return part;
}

// --- The handle ---

Tween FakeVideoPlayerSoundSliderSegment::SlideTo(float progress, double seconds) {
    return Tweens::To([this] { return slider->Progress(); },
                      [this](float value) { slider->SetProgress(value); }, progress, seconds)
        .SetEase(Ease::Linear)
        .SetId(FakeVideoTweenId)
        .SetOwner(*this);
}

void FakeVideoPlayerSoundSliderSegment::Animate(const Callbacks& callbacks) {
    currentCallbacks = callbacks;
    slider->SetPreparingToAnimate(true);
    const float duration = timing.duration, delay = timing.delay, speedUpTime = timing.speedUpTime;
    if (speedUpTime > 0) {
        // From speedUpTime on, the handle moves twice as fast. The tutorial hand disappears as soon as the
        // handle arrives, which is before the segment's time is up.
        const float fastDuration = (duration - speedUpTime) / 2;
        SlideTo(speedUpTime / duration, speedUpTime).SetDelay(delay);
        SlideTo(1, fastDuration).SetDelay(delay + speedUpTime).OnComplete([this] {
            slider->FadeOutTutorialHand(FakeVideoTweenId);
        });
    } else {
        SlideTo(1, duration).SetDelay(delay);
    }
    Timer().SetDelay(delay).OnStart([this] { OnStart(); }).OnComplete([this] { OnComplete(); });
}

void FakeVideoPlayerSoundSliderSegment::OnStart() {
    BounceHandle();
    slider->ResetTutorialHand();
    slider->SetPreparingToAnimate(false);
    slider->SetAnimating(true);
    if (currentCallbacks.onStart) currentCallbacks.onStart();
}

void FakeVideoPlayerSoundSliderSegment::OnComplete() {
    slider->FadeOutTutorialHand(FakeVideoTweenId);
    StopAnimating();
    if (currentCallbacks.onTimerComplete) currentCallbacks.onTimerComplete();
}

void FakeVideoPlayerSoundSliderSegment::StopAnimating() {
    slider->SetAnimating(false);
    slider->SetHandleVisible(true);
    slider->SetPreparingToAnimate(true);
}

void FakeVideoPlayerSoundSliderSegment::Reanimate(float seconds) {
    slider->SetProgress(0);
    slider->ResetTutorialHand();
    slider->SetAnimating(true);
    SlideTo(1, seconds).OnComplete([this] {
        slider->SetProgress(0);
        StopAnimating();
    });
}

void FakeVideoPlayerSoundSliderSegment::BounceHandle() {
    Sequence()
        .Then(Motion::TweenScale(slider->Handle(), 1.1f, 0.2).SetEase(Ease::OutQuad))
        .Then(Motion::TweenScale(slider->Handle(), 1, 0.4).SetEase(Ease::OutBack))
        .SetId(FakeVideoTweenId)
        .SetOwner(*this);
}

void FakeVideoPlayerSoundSliderSegment::ShowHandleWithTutorialHand() {
    slider->SetHandleVisible(true);
    slider->ResetTutorialHand();
    slider->SetPreparingToAnimate(true);
    BounceHandle();
}

void FakeVideoPlayerSoundSliderSegment::HideHandle() {
    slider->SetProgress(0);
    slider->SetHandleVisible(false);
    slider->SetPreparingToAnimate(false);
}

void FakeVideoPlayerSoundSliderSegment::Reset() {
    slider->SetProgress(0);
    slider->Top()->Style().opacity = 1;
    slider->Top()->Style().scale = 1;
    feedbackOverlay->SetDisplayed(false);
}

// --- Feedback and emphasis ---

void FakeVideoPlayerSoundSliderSegment::Pulse(Callback done) {
    slider->Pulse(FakeVideoTweenId, std::move(done));
    PlayLinesAnimation();
}

void FakeVideoPlayerSoundSliderSegment::PlayLinesAnimation() {
    linesAnimation.Stop();
    Sequence sequence;
    auto flyOut = [&sequence](const Ref<Element>& lines, Vector2 distance) {
        lines->Style().opacity = 1;
        lines->Style().translate = Vector2();
        sequence.At(0,
                    Motion::TweenTranslate(lines, distance, LinesAnimationDuration).SetEase(Ease::OutQuad));
        sequence.At(0, Motion::TweenFade(lines, 0, LinesAnimationDuration * 2));
    };
    flyOut(linesRight, {LinesAnimationOffsetX, 0});
    flyOut(linesLeft, {-LinesAnimationOffsetX, 0});
    linesAnimation = sequence.SetId(FakeVideoTweenId).SetOwner(*this);
}

void FakeVideoPlayerSoundSliderSegment::ShowFeedback(bool isCorrect, const TweenId& tweenId) {
    correctIcon->SetDisplayed(isCorrect);
    incorrectIcon->SetDisplayed(!isCorrect);
    feedbackOverlay->SetDisplayed(true);
    feedbackOverlay->Style().opacity = 0;
    feedbackOverlay->Style().scale = 0.5f;
    Sequence()
        .Then(Motion::TweenFade(feedbackOverlay, 1, 0.2))
        .With(Motion::TweenScale(feedbackOverlay, 1, 0.2).SetEase(Ease::OutBack))
        .Wait(1)
        .Then(Motion::TweenFade(feedbackOverlay, 0, 0.3))
        .SetId(tweenId)
        .SetOwner(*this)
        .OnComplete([this] { feedbackOverlay->SetDisplayed(false); });
}
