// TooltipController: the bubbles that explain a page to the grown-up, one after another or all at once.
// Turning the page closes them.
#pragma once

#include "app/lessons/LessonTooltipView.h"
#include "app/qvui/UIController.h"

class TooltipController : public UIController {
public:
    using UIController::UIController;
    void ForceCloseTooltip();

private:
    void InstantiateViews() override;
    void OnShowTooltip(const std::vector<TooltipData>& tooltips, float delay, bool allAtOnce);
    void Show(std::vector<TooltipData> tooltips, float delay);

    std::vector<Held<LessonTooltipView>> lessonTooltipViews;
};
