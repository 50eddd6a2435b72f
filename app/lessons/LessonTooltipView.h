// LessonTooltipView: a bubble that points at things on a page, one after another. Each has to be confirmed
// before the next.
#pragma once

#include "app/media/TooltipData.h"
#include "app/qvui/UIView.h"

class LessonTooltipView : public UIView {
public:
    using UIView::UIView;
    static Held<LessonTooltipView> Instantiate();

    // Replaces all previous tooltips. Raises LessonEvents::AllTooltipsViewed once the new ones are closed.
    void ShowTooltips(std::vector<TooltipData> tooltips, float delaySeconds);
    void DismissCurrentTooltip(); // goes on to the next one, if any
    void ForceCloseTooltip();     // also drops those that are still to come

    // Where to put the bubble's top left corner so that it points at the center of the target. `corner` is
    // the place on the bubble where its tail is.
    static Vector2 CalculatePosition(TooltipCorner corner, Vector2 target, Vector2 bubble);

protected:
    void SetVisualElements() override { bubble = TopElement->Q("Tooltip"); }
    void RegisterButtonCallbacks() override;

private:
    void RenderNextTooltip(float delaySeconds);
    void ShowPunctuation(const TooltipData& tooltip);
    void SetWidth(const TooltipData& tooltip);
    void SetWidthForTwoTails(const TooltipData& tooltip);
    void SetStyleClasses(const TooltipData& tooltip);
    void Close();

    void PlaceBubbleAfter(double seconds);
    void PositionAndAnimateTooltip();
    Vector2 KeepOnPage(Vector2 position, Vector2 size) const;
    Vector2 CenterOf(const Element& target) const;
    void KeepPointingAtTarget(Vector2 distance);
    void MoveButtonToSide(const TooltipData& tooltip);
    void Appear(const TooltipData& tooltip, Vector2 position);

    Ref<Element> bubble;
    std::vector<TooltipData> tooltipData;
    size_t currentTooltipIndex = 0;
    ScheduledStep placement;
};
