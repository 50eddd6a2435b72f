// TooltipController: shows the bubbles that explain a page to the grown-up, one after another or all at once.
// Turning the page closes them.
//
// A page asks for its texts with LessonEvents::RequestTooltipForActivityView, and for its bubbles with
// ShowTooltip.
#pragma once

#include "app/curriculum/TooltipTextSO.h"
#include "app/lessons/LessonTooltipView.h"
#include "app/qvui/UIController.h"

class ActivityView;

class TooltipController : public UIController {
public:
    using UIController::UIController;
    void SetTexts(const Asset<TooltipTextSO>& texts); // the texts that activities can request
    void ForceCloseTooltip();

private:
    void InstantiateViews() override;
    // Gives the page its texts, unless they've been seen before.
    void ShowTooltipIfNeeded(TooltipType type, const Ref<ActivityView>& view);
    void RecordTooltipSeen(TooltipType type);
    void OnShowTooltip(const TooltipRequest& request);
    void Show(std::vector<TooltipData> tooltips, float delay);

    std::map<TooltipType, std::vector<std::string>> tooltipData;
    std::vector<Held<LessonTooltipView>> lessonTooltipViews;
};
