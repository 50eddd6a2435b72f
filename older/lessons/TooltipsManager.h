// TooltipsManager: the bubbles on a task's pages, the veil behind them, and the button that closes them.
#pragma once

#include "app/base/Singleton.h"
#include "engine/canvas/CanvasButton.h"
#include "older/lessons/Tooltip.h"

class TooltipsManager : public Singleton<TooltipsManager> {
public:
    // Places the tooltip on the part of the page that it names. If there's no such part, logs an error and
    // returns null.
    Ref<Tooltip> SpawnTooltip(const TooltipInfo& tooltipInfo, const Ref<Object>& searchRoot);
    Ref<Tooltip> SpawnTooltipOnParent(const TooltipInfo& tooltipInfo, const Ref<Object>& parent);
    static bool HaveAllTooltipsInListBeenSeen(const std::vector<TooltipInfo>& list);
    void HideAllTooltips();

    void SetBlurPanelColor(Color color);
    void ShowBlurPanel();
    void ShowDismissButton(const RectPosition& position, std::function<void()> onClick);
    void HideDismissPrompt();
    Event<> DismissButtonClickedEvent;

    void Fields(Archive& archive) override;

private:
    static void Fade(const Ref<CanvasGroup>& group, float from, float to, double seconds);

    std::string tooltipTemplate;
    Ref<CanvasGroup> blurPanel, dismissButton;
    std::vector<Ref<Tooltip>> tooltips; // including closed ones
};
