// UILessonActivitySoundsSlider: words to sound out on sliders, side by side.
#pragma once

#include "older/activities/UILessonActivityModeled.h"
#include "older/lessons/Tooltip.h"

class UIPhonemeSliders;

class UILessonActivitySoundsSlider : public UILessonActivityModeled {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;

    void Fields(Archive& archive) override;

protected:
    ModelingSteps Steps() override;
    void ShowStart() override;

private:
    static constexpr double TooltipDelay = 0.5;

    // The first slider is explained at the start, and each of the others once the previous one is done. A
    // tooltip stays until its slider moves.
    void ShowTooltip(size_t slider);
    void HideTooltip();

    Ref<UIPhonemeSliders> sliders;
    TaskHandle tooltipWait;
    Ref<Tooltip> tooltip;
    size_t explainedSlider = 0;
};

// A tutorial that can be left before it ends.
class UILessonActivitySoundsSliderOnboard : public UILessonActivitySoundsSlider {
protected:
    ModelingSteps Steps() override;
    bool HoldsBack() const override { return false; }
};
