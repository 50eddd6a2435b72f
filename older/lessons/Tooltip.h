// Tooltip: a bubble that explains a part of a page.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonActivityInfo.h"

class Tooltip : public Script {
public:
    void Show(const TooltipInfo& info); // and has been seen from then on
    void Hide(float fadeDuration);      // for good

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float OffsetAngle = 20;

    void Enabled() override; // it swings into its place
    void OnClicked() { Hide(0.3f); }

    Ref<CanvasText> text;
    Ref<CanvasRect> tail; // points at what it explains
    std::vector<Ref<Object>> starsParticles;
    float duration = 1; // of its swing, in seconds
    TooltipOrientation orientation = TooltipOrientation::Right;
};
