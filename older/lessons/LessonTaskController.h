// LessonTaskController: the task panel. It makes a view for each page of the open task and leads through
// them, from its buttons and by what the pages say:
//
//     DisableGotoNextActivityMsg, EnableGotoNextActivityMsg      the child stays on the page; may go on
//     DisableNextTaskActivityMsg, EnableNextTaskActivityMsg      the same, while something is shown
//     DisableCompleteTaskActivityMsg, EnableCompleteTaskActivityMsg   the same for the end of the task alone
//     GotoNextActivityMsg, ActivityCompleteMsg                   turns the page; ends the task
//     ActivityNeedsFullscreenMsg, ActivityGivingUpFullscreenMsg  fades the buttons out; in
//     ActivityFullscreenTakeoverMsg                              gives the page their room
//     ActivityGivingupFullscreenTakeoverMsg                      takes it back
//     ResetFullscreenTakeover                                    both as they were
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
    static constexpr double ButtonPause = 0.2, HelpButtonPause = 0.8, FadeSeconds = 0.13; // in seconds

    void Created() override;
    void Enabled() override;
    void LateFrame() override;
    void Disabled() override;

    // --- The pages ---

    Routine Build();
    void AddPage(const Ref<LessonActivityInfo>& activity);
    Ref<UILessonActivity> Page(int page) const; // none outside of the task
    void OnActivityPageChanged(int page);
    void UpdateButtons(int page);
    void Uncover(int page, bool on); // only pages that are seen are drawn and touched
    bool IsTaskAlreadyCompleted() const;

    // --- From page to page ---

    void NextActivityButtonClicked();
    void PreviousActivityButtonClicked();
    void TurnTo(int page);
    void AskWhetherToSkip(int page);
    void CompleteButtonClicked();
    Task<> Complete();
    void OnExitButtonClicked();
    bool IsPaused(double& until, double pause); // a second tap right after the first

    // --- What pages say ---

    void HoldBack();
    void LetGo();
    void HoldBackCompletion();
    void LetComplete() { completeButtonObj->interactable = true; }
    void FadeButtons(bool isSeen);
    void HideButtons() { FadeButtons(false); }
    void ShowButtons() { FadeButtons(true); }
    void GiveRoom(bool toPage);
    void GiveRoomToPage() { GiveRoom(true); }
    void TakeRoomBack() { GiveRoom(false); }
    void ResetFullscreenTakeover();

    // --- What grown-ups can read ---

    void OnHelpButtonClicked();
    void OnCloseHelpButtonClicked() { helpPanelObj->SetActive(false); }
    Routine ShowTooltips(Ref<LessonActivityInfo> activity, Ref<UILessonActivity> view, bool isFirstPage);
    void OnTooltipsDismissed();

    Ref<Object> leftControlsPanelObj, rightControlsPanelObj, tipsButtonObj, helpPanelObj,
        helpTemplateContainerObj;
    Ref<CanvasRect> taskActivityParentTransform; // the room for a page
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
