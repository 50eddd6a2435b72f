#include "older/widgets/UIFades.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(UIColorTransition)
COMPONENT(UITextTransition)
COMPONENT(UICanvasGroupFade)
COMPONENT(UIImageFadeIn)

void UIFades::Fade(const Ref<CanvasGroup>& group, float alpha, double seconds) {
    Tweens::Stop(*group);
    ObjectTweens::Fade(group, alpha, seconds);
}

void UIColorTransition::Fields(Archive& archive) {
    EACH_FIELD(archive, onStart, isLoop, transitionDuration, delay, graphic, from, to, onComplete);
}

void UIColorTransition::Started() {
    if (onStart) Transition(from, to, delay);
}

void UIColorTransition::Transition(Color fromColor, Color toColor, float afterSeconds) {
    graphic->color = fromColor;
    ObjectTweens::Tint(graphic, toColor, transitionDuration)
        .SetEase(Ease::Linear)
        .SetDelay(afterSeconds)
        .SetOwner(*this)
        .OnComplete([=, this] {
            onComplete();
            const bool hasPaused = afterSeconds > 0; // only every second fade begins with a pause
            if (isLoop) Transition(toColor, fromColor, hasPaused ? 0 : delay);
        });
}

void UITextTransition::Fields(Archive& archive) { EACH_FIELD(archive, texts, durationPerText); }

void UITextTransition::Started() {
    if (texts.empty()) {
        Log::Warning("UITextTransition in {} does not contain texts. Disabling.", GetObject()->name);
        return SetEnabled(false);
    }
    // Starts with any text but the last one.
    next = size_t(Random::Range(0, std::max(int(texts.size()) - 1, 1)));
    ChangeText();
}

void UITextTransition::ChangeText() {
    if (next >= texts.size()) next = 0;
    GetObject()->Get<CanvasText>()->text = texts[next];
    ++next;
}

void UITextTransition::Frame() {
    if (!fading.IsOver()) return;
    shownFor += Clock::FrameLength();
    if (shownFor >= durationPerText) fading = Start(FadeToNext());
}

Routine UITextTransition::FadeToNext() {
    const auto text = GetObject()->Get<CanvasText>();
    co_await ObjectTweens::Fade(text, 0, FadeSeconds).SetEase(Ease::Linear).Ended();
    ChangeText();
    co_await ObjectTweens::Fade(text, 1, FadeSeconds).SetEase(Ease::Linear).Ended();
    shownFor = 0;
}

void UICanvasGroupFade::Created() {
    if (auto group = GetObject()->Get<CanvasGroup>()) group->alpha = 0;
}

void UICanvasGroupFade::Enabled() {
    if (auto group = GetObject()->Get<CanvasGroup>()) UIFades::Fade(group, 1, fadeTime);
}

void UIImageFadeIn::Enabled() {
    const auto image = GetObject()->Get<CanvasImage>();
    if (!image) return;
    image->FadeTo(0, 0);
    image->FadeTo(1, 5.4);
}
