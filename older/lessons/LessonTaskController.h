// LessonTaskController: the task panel. It creates a view for each page of the open task. Its buttons lead
// through the pages, which can send it these messages:
//
//     DisableGotoNextActivityMsg, EnableGotoNextActivityMsg      disables the forward buttons; enables them
//     DisableNextTaskActivityMsg, EnableNextTaskActivityMsg      the same
//     DisableCompleteTaskActivityMsg, EnableCompleteTaskActivityMsg   the same, but only for the task's end
//     GotoNextActivityMsg, ActivityCompleteMsg                   turns the page; ends the task
//     ActivityNeedsFullscreenMsg, ActivityGivingUpFullscreenMsg  fades the buttons out; fades them in
//     ActivityFullscreenTakeoverMsg                              gives the page the buttons' space
//     ActivityGivingupFullscreenTakeoverMsg                      takes that space back
//     ResetFullscreenTakeover                                    undoes both
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasPager.h"
#include "older/lessons/LessonContents.h"
#include "older/lessons/Tooltip.h"
#include "older/lessons/UILessonActivity.h"
#include "older/lessons/UILessonTaskProgressBar.h"

class LessonTaskController : public Script {
public:
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    // A second tap right after the first is ignored for this many seconds.
    static constexpr double ButtonPause = 0.2, HelpButtonPause = 0.8;
    static constexpr double FadeSeconds = 0.13;

    void Created() override;
    void Enabled() override;
    void LateFrame() override;
    void Disabled() override;

    // --- The pages ---

    Routine SetUpTask();
    void AddPage(const Ref<LessonActivityInfo>& activity);
    Ref<UILessonActivity> Page(int page) const; // null if there's no such page
    void OnActivityPageChanged(int page);
    void UpdateButtons(int page);
    void SetPageVisible(int page, bool isVisible); // only visible pages are drawn and can be touched
    bool IsTaskAlreadyCompleted() const;

    // --- Turning pages ---

    void NextActivityButtonClicked();
    void PreviousActivityButtonClicked();
    void TurnTo(int page);
    void AskWhetherToSkip(int page);
    void CompleteButtonClicked();
    Task<> Complete();
    void OnExitButtonClicked();

    // --- Messages from pages ---

    void DisableForwardButtons();
    void EnableForwardButtons();
    void DisableCompleteButton();
    void EnableCompleteButton() { completeButtonObj->interactable = true; }
    void FadeButtons(bool areVisible);
    void HideButtons() { FadeButtons(false); }
    void ShowButtons() { FadeButtons(true); }
    void SetPageFillsScreen(bool fillsScreen);
    void LetPageFillScreen() { SetPageFillsScreen(true); }
    void ShrinkPage() { SetPageFillsScreen(false); }
    void ResetFullscreenTakeover();

    // --- Information for grown-ups ---

    void OnHelpButtonClicked();
    void OnCloseHelpButtonClicked() { helpPanelObj->SetActive(false); }
    Routine ShowTooltips(Ref<LessonActivityInfo> activity, Ref<UILessonActivity> view, bool isFirstPage);
    void OnTooltipsDismissed();

    Ref<Object> leftControlsPanelObj, rightControlsPanelObj, tipsButtonObj, helpPanelObj,
        helpTemplateContainerObj;
    Ref<CanvasRect> taskActivityParentTransform; // the area for a page
    Ref<CanvasPager> activityPager;
    Ref<UILessonTaskProgressBar> taskProgressBar;
    Ref<CanvasButton> nextActivityButton, prevActivityButton, completeButtonObj;
    Ref<CanvasImage> taskBackgrndImg;

    Ref<LessonTaskInfo> lessonTaskInfo;
    int currentTaskNumber = 0, currentPage = -1;
    std::vector<Ref<LessonActivityInfo>> lessonActivities;
    std::vector<Ref<UILessonActivity>> uiLessonActivityViews;
    bool isCompleting = false;
    double buttonsPausedUntil = 0, helpPausedUntil = 0;
    std::string lastOpenedBookTitle;
    std::vector<Ref<Tooltip>> currentTooltips;
};
