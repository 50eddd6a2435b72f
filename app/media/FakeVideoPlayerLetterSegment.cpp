#include "app/media/FakeVideoPlayerLetterSegment.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

void FakeVideoPlayerLetterSegment::SetGraphemes(const std::vector<GraphemeData>& graphemes) {
    for (auto& grapheme : graphemes)
        letterLabels.push_back(
            GraphemeView::AddTo(TopElement->Q("Container"), grapheme, GraphemeTextSize::ExtraLarge));
}

void FakeVideoPlayerLetterSegment::Animate(const Callbacks& callbacks) {
    if (hasEmphasis) {
        static constexpr float half = LetterEmphasisTime / 2;
        auto scale = [](const Held<GraphemeView>& letter, float end, double delay) {
            return UIElementTweenExtensions::TweenScale(letter->Top(), end, half)
                .SetDelay(delay)
                .SetId(FakeVideoTweenId);
        };
        const float grows = timing.delay;
        const float shrinks = grows + half + (timing.speaks ? timing.duration : 0);
        const Vector2 middle = TopElement->Q("Container")->Box().Size() / 2;
        for (auto& letter : letterLabels) {
            const Rect place = letter->Top()->Box();
            letter->Top()->Style().transformOrigin = middle - Vector2{place.x, place.y};
            scale(letter, LetterEmphasisScale, grows).SetEase(Ease::OutCubic).OnStart(callbacks.onStart);
            scale(letter, 1, shrinks).SetEase(Ease::InOutCubic).OnComplete(callbacks.onAnimationComplete);
        }
    }
    Timer().SetDelay(timing.delay + SecondsAroundVoice()).OnComplete(callbacks.onTimerComplete);
}

void FakeVideoPlayerLetterSegment::LowerEmphasis() {
    for (auto& letter : letterLabels) letter->SetPartiallyFaded(true);
}

void FakeVideoPlayerLetterSegment::Reset() {
    for (auto& letter : letterLabels) letter->ResetFadeAndScale();
}
