#include "app/media/FakeVideoPlayerLetterSegment.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

void FakeVideoPlayerLetterSegment::SetGraphemes(const std::vector<GraphemeData>& graphemes) {
    for (auto& grapheme : graphemes)
        letterLabels.push_back(
            GraphemeView::AddTo(TopElement->Q("Container"), grapheme, GraphemeTextSize::ExtraLarge));
}

void FakeVideoPlayerLetterSegment::Animate(const Callbacks& callbacks) {
    if (hasEmphasis) AnimateEmphasis(callbacks);
    Timer().SetDelay(timing.delay + SecondsOnEachSideOfVoice()).OnComplete(callbacks.onTimerComplete);
}

void FakeVideoPlayerLetterSegment::AnimateEmphasis(const Callbacks& callbacks) {
    static constexpr float halfTime = LetterEmphasisTime / 2;
    auto scaleTo = [](float scale, const Held<GraphemeView>& letter, double delay) {
        return UIElementTweenExtensions::TweenScale(letter->Top(), scale, halfTime)
            .SetDelay(delay)
            .SetId(FakeVideoTweenId);
    };
    const float voiceDuration = timing.speaks ? timing.duration : 0;
    const float growDelay = timing.delay;
    const float shrinkDelay = growDelay + halfTime + voiceDuration;
    const Vector2 middle = TopElement->Q("Container")->Box().Size() / 2;
    for (auto& letter : letterLabels) {
        // All letters grow from the same point, as if they were one picture.
        letter->Top()->Style().transformOrigin = middle - letter->Top()->Box().Position();
        scaleTo(LetterEmphasisScale, letter, growDelay).SetEase(Ease::OutCubic).OnStart(callbacks.onStart);
        scaleTo(1, letter, shrinkDelay).SetEase(Ease::InOutCubic).OnComplete(callbacks.onAnimationComplete);
    }
}

void FakeVideoPlayerLetterSegment::LowerEmphasis() {
    for (auto& letter : letterLabels) letter->SetPartiallyFaded(true);
}

void FakeVideoPlayerLetterSegment::Reset() {
    for (auto& letter : letterLabels) letter->ResetFadeAndScale();
}
