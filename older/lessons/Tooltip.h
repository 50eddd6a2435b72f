// Tooltip: a bubble that explains part of a page.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonActivityInfo.h"

class Tooltip : public Script {
public:
    void Show(const TooltipInfo& info); // also marks it as seen
    void Hide(float fadeDuration);      // permanently

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float OffsetAngle = 20;

    void Enabled() override; // swings into place
    void OnClicked() { Hide(0.3f); }

    Ref<CanvasText> text;
    Ref<CanvasRect> tail; // points at the part being explained
    std::vector<Ref<Object>> starsParticles;
    float duration = 1; // of the swing, in seconds
    TooltipOrientation orientation = TooltipOrientation::Right;
};
