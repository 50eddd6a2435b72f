// LessonTooltipView: a bubble that points at something on a page, and then at the next thing, each until it
// is confirmed.
#pragma once

#include "app/media/TooltipData.h"
#include "app/qvui/UIView.h"

class LessonTooltipView : public UIView {
public:
    using UIView::UIView;
    static Held<LessonTooltipView> Instantiate();

    void ShowTooltips(std::vector<TooltipData> tooltips, float delaySeconds);
    void DismissCurrentTooltip();
    void ForceCloseTooltip();

    // Where the bubble's top left corner goes, so that it points at the middle of the target.
    static Vector2 CalculatePosition(TooltipCorner corner, Vector2 target, Vector2 bubble);

protected:
    void SetVisualElements() override { bubble = TopElement->Q("Tooltip"); }
    void RegisterButtonCallbacks() override;

private:
    void RenderNextTooltip(float delaySeconds);
    void Shape(const TooltipData& tooltip);
    void ShowPunctuation(const TooltipData& tooltip);
    void SetWidth(const TooltipData& tooltip);
    void PlaceIn(double seconds);
    void PositionAndAnimateTooltip();
    void Close();

    Ref<Element> bubble;
    std::vector<TooltipData> tooltipData;
    size_t currentTooltipIndex = 0;
    ScheduledStep placing;
};
