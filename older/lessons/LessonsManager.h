// LessonsManager: leads through a lesson on the older pages, from its list of tasks into a task and back,
// until the last one is done and the map is next.
//
// Cards, transitions and panels belong to its object and tell it by messages what has happened.
#pragma once

#include "app/base/Singleton.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/films/DownloadsManager.h"
#include "app/shell/LoadingScreenVariant.h"
#include "app/user/ChildModel.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasScrollView.h"
#include "engine/canvas/CanvasSlider.h"
#include "older/lessons/LessonContents.h"
#include "older/lessons/UILessonTaskCard.h"

class DownloadInfoModal;
class UILessonComplete;
class UILessonTaskCompleteTransition;
class UILessonTaskStartTransition;

namespace Older {

class LessonsManager : public Singleton<LessonsManager> {
public:
    // --- The lesson ---

    const Lesson& OpenedLesson() const { return lesson; }
    const Ref<LessonContents>& OpenedLessonContents() const { return contents; }
    int OpenedLessonIndex() const;
    int CurrentLessonTaskIndex() const { return currentTaskIndex; } // the open task, or the one to do next
    int PreviousLessonTask() const { return previousTask; } // the one to do next, while a task is open
    bool IsPreviewMode() const;
    bool IsLessonComplete() const;
    bool IsGrownupGuideLesson() const { return false; } // guides are read on the newer pages
    bool IsCurrentLessonOrLater() const;
    Lesson GetLessonWithCurrentSuggestedActivities() const; // what there is to do until the opened one

    // --- The screen ---

    bool IsSafeAreaActive() const; // whether it is narrower than the screen
    float GetCanvasScaleFactor() const;
    float GetScreenHeight() const; // in units of the canvas

    Event<> OnUiLessonRestartQueryOpenedEvent;

    // --- What the task panel and its pages ask for ---

    void TaskComplete(int taskCompletedNumber);
    void ExitTaskRequested();
    void LessonTaskDownloadFailed(const DownloadsManager::Download& download);
    void ShowUnknownDownloadError();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    // --- Opening ---

    void Started() override;
    void Subscribe();
    void FindPlace();
    bool IsNext() const; // whether it is the child's next one
    bool LoadContents();
    void AddTaskCards();
    // One for each task that isn't a reward.
    template <class T> std::vector<Ref<T>> AddCards(const char* cardTemplate, const Ref<Object>& holder);
    void ShowHeader();
    void MakeRoomForSubtitle(); // if it needs two lines
    void ShowWhetherLocked();
    void MakeRoomForBanner(); // of a preview, below
    Task<> FetchVideos();
    void CheckIfRestartNeeded();
    void CameBack(); // into the app

    // --- The list of tasks ---

    void ShowTaskList();
    void UpdateTaskCards();
    void ScrollToTask(int task);
    void PreviewLessonButtonClicked() { LessonTaskPreviewRequestMsg(currentTaskIndex); }
    void OnClosePreviewButtonClicked();
    void LessonTaskPreviewRequestMsg(int taskNumber);

    // --- From task to task ---

    void LessonTaskStartRequestMsg(LessonTaskCardDetails details);
    Task<> StartTask(LessonTaskCardDetails details);
    void KeepPlace(int task);
    bool ShouldShowTakeABreakDialog(const LessonTaskCardDetails& details) const;
    void LessonTaskStartTransitionMsg();
    void LessonTaskCompleteTransitionMsg();
    void LessonTaskRedoRequestMsg(int taskNumber);
    void OpenFirstTask();
    void CompleteLesson();
    void LessonCompletePresentationCompleteMsg();
    void LessonContinueRequestedMsg();
    void LessonRestartRequestedMsg(int startingTask);

    // --- A lesson that is still locked ---

    void OnUnlockLessonSliderValueChanged();
    void ResetUnlockLessonSlider();
    void LessonOverrideLockedMsg(bool isConfirmed);
    void LessonStartQueryClosedMsg(int delayInMilliseconds);

    // --- Leaving ---

    void OnExitButtonClicked();
    void ConfirmPopupConfirmedMsg();
    void ReturnToLessonsMapMsg();
    void SuggestedTaskBookReadMsg(int bookNumber);
    void SuggestedTaskCardGameStartMsg(std::string gameTitle);
    void OpenPrintables(const std::string& gameTitle);
    void Leave(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default);

    void EnableSafeAreaMsg();
    void DisableSafeAreaMsg(); // the open task gets all of the screen

    Ref<Object> lessonTaskSelectionPanelObj, lessonTaskPanelObj, lessonTasksUIContainer;
    Ref<Object> previewButtonObj, lessonTaskPreviewSelectionPanelObj, lessonTaskPreviewsUIContainer;
    Ref<Object> completedCheckmarkIcon, lockedIcon, footerPanel;
    Ref<CanvasRect> lessonHeader, lessonTaskList; // one above the other
    Ref<CanvasGroup> headerBackground;            // appears while cards are scrolled
    Ref<CanvasGroup> lessonButtons;               // rest while a task opens
    Ref<CanvasText> lessonTitle, lessonSubtitle, lessonNumberAltText;
    Ref<CanvasScrollView> taskScrollView, previewScrollView;
    Ref<CanvasSlider> unlockLessonSlider;
    Ref<UILessonTaskStartTransition> taskStartTransitionPanelObj;
    Ref<UILessonTaskCompleteTransition> taskCompleteTransitionPanelObj;
    Ref<UILessonComplete> uiLessonCompletePanel;
    Ref<DownloadInfoModal> downloadInfoModal;

    ChildHandle child;
    Lesson lesson;
    Ref<LessonContents> contents;
    double startsIgnoredUntil = 0; // so that one tap after the other opens a single task
    int currentTaskIndex = 0, previousTask = -1;
    bool isLessonAvailable = false, isRewarded = false;
    std::vector<Ref<UILessonTaskCard>> uiLessonsTaskCards;
};

} // namespace Older
