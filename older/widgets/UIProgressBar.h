// UIProgressBar: grows by equal steps.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class UIProgressBar : public Script {
public:
    using Callback = std::function<void()>;

    using Script::Initialize;
    void Initialize(int steps); // as wide as its own rectangle, once that has a width
    void Initialize(int steps, float width);
    void Clear(); // it stays empty until it is initialized again
    bool HasProgress() const { return progress > 0; }

    // From 0 to 1. What goes beyond shows a full bar, and has to be taken back before it shrinks.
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
    void MoveTo(float newProgress, double seconds, bool withVFX, Callback then = {});

    Ref<ParticleSystem> vfxOnProgressStepComplete;
    Ref<CanvasRect> bar;
    float maxWidth = 0, progress = 0, step = 0;
    TaskHandle waiting; // for a width
};
