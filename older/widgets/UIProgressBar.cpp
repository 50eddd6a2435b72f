#include "older/widgets/UIProgressBar.h"

#include "engine/base/Log.h"
#include "engine/motion/Tween.h"

COMPONENT(UIProgressBar)

void UIProgressBar::Fields(Archive& archive) { EACH_FIELD(archive, vfxOnProgressStepComplete, bar); }

void UIProgressBar::Initialize(int steps) {
    waiting.Stop();
    waiting = Start(InitializeOnceWide(steps));
}

Routine UIProgressBar::InitializeOnceWide(int steps) {
    auto own = GetObject()->Get<CanvasRect>();
    if (!own) {
        Log::Error("UIProgressBar.Initialize(): There is no rectangle to base the progress bar's max width.");
        co_return;
    }
    co_await Until([own] { return own->Size().x > 0; });
    Initialize(steps, own->Size().x);
}

void UIProgressBar::Initialize(int steps, float width) {
    if (width <= 0) return Initialize(steps);
    maxWidth = width;
    step = 1 / float(std::max(steps, 1));
    SetProgress(0, false);
}

void UIProgressBar::Clear() {
    maxWidth = step = 0;
    SetProgress(0, false);
}

void UIProgressBar::MoveTo(float newProgress, double seconds, bool withVFX, Callback onComplete) {
    progress = newProgress;
    Tweens::Stop(*bar);
    Tweens::To([this] { return bar->Size().x; }, [this](float width) { bar->SetWidth(width); },
               maxWidth * std::clamp(newProgress, 0.f, 1.f), seconds)
        .SetEase(Ease::InBack)
        .SetOwner(*bar);
    const auto finish = [this, withVFX, onComplete] {
        if (withVFX && vfxOnProgressStepComplete) vfxOnProgressStepComplete->Play();
        if (onComplete) onComplete();
    };
    // The next step stops all tweens of the bar. This one has another owner, so that every step is finished.
    Tweens::After(seconds, finish).SetOwner(*this);
}

void UIProgressBar::SetProgress(float newProgress, bool withVFX, bool isInstant) {
    MoveTo(newProgress, isInstant ? 0 : BarAnimationDuration, withVFX);
}

void UIProgressBar::SetProgress(float newProgress, Callback onComplete, bool withVFX) {
    MoveTo(newProgress, BarAnimationDuration, withVFX, std::move(onComplete));
}

void UIProgressBar::SetProgressWithDelayedOnComplete(float newProgress, float waitTime, Callback onComplete,
                                                     bool withVFX) {
    SetProgress(newProgress, withVFX);
    Tweens::After(BarAnimationDuration + waitTime, std::move(onComplete)).SetOwner(*this);
}
