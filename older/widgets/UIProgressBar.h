// UIProgressBar: a bar that grows in equal steps.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class UIProgressBar : public Script {
public:
    using Callback = std::function<void()>;

    using Script::Initialize;
    void Initialize(int steps); // uses the width of its own rectangle, once that's known
    void Initialize(int steps, float width);
    void Clear(); // stays empty until it's initialized again
    bool HasProgress() const { return progress > 0; }

    // From 0 to 1. Higher values show a full bar, but have to be reduced again before the bar shrinks.
    void SetProgress(float newProgress, bool withVFX, bool isInstant = false);
    void SetProgress(float newProgress, Callback onComplete, bool withVFX);
    void SetProgressWithDelayedOnComplete(float newProgress, float waitTime, Callback onComplete,
                                          bool withVFX);

    void AddProgress() { SetProgress(progress + step, true); }
    void AddProgress(Callback onComplete) { SetProgress(progress + step, std::move(onComplete), true); }
    void AddInstantProgress() { SetProgress(progress + step, false, true); }
    void AddProgressWithDelayedOnComplete(float waitTime, Callback onComplete) {
        SetProgressWithDelayedOnComplete(progress + step, waitTime, std::move(onComplete), true);
    }
    void RemoveProgress() { SetProgress(progress - step, false); }
    void RemoveProgress(Callback onComplete) { SetProgress(progress - step, std::move(onComplete), false); }

    void Fields(Archive& archive) override;

private:
    static constexpr float BarAnimationDuration = 0.25f;

    Routine InitializeOnceWide(int steps);
    void MoveTo(float newProgress, double seconds, bool withVFX, Callback onComplete = {});

    Ref<ParticleSystem> vfxOnProgressStepComplete;
    Ref<CanvasRect> bar;
    float maxWidth = 0, progress = 0, step = 0;
    TaskHandle waiting; // waits until the width is known
};
