// LessonsManager: runs a lesson on the older pages: from the list of tasks into a task and back, until the
// last one is done, and then to the map.
//
// Cards, transitions and panels report events by sending messages to its object.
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
    int PreviousLessonTask() const { return previousTask; } // the next one to do, while a task is open
    bool IsPreviewMode() const;
    bool IsLessonComplete() const;
    bool IsGrownupGuideLesson() const { return false; } // guides are on the newer pages
    bool IsCurrentLessonOrLater() const;
    Lesson GetLessonWithCurrentSuggestedActivities() const; // the last lesson for children before this one

    // --- The screen ---

    bool IsSafeAreaActive() const; // whether the safe area is narrower than the screen
    float GetCanvasScaleFactor() const;
    float GetScreenHeight() const; // in canvas units

    Event<> OnUiLessonRestartQueryOpenedEvent;

    // --- Requests from task cards, the task panel and its pages ---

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
    bool LoadContents();
    bool IsNext() const; // whether this is the child's next lesson
    bool IsUnlocked() const;
    int FindCurrentTask() const;
    void AddTaskCards();
    // Adds one card for each task, except for rewards.
    template <class T> std::vector<Ref<T>> AddCards(const char* cardTemplate, const Ref<Object>& holder);
    void ShowHeader();
    void MakeRoomForSubtitle(); // if the subtitle needs two lines
    void ShowWhetherLocked();
    void MakeRoomForBanner(); // for the preview's banner at the bottom
    Task<> FetchVideos();
    void CheckIfRestartNeeded();
    void OnFocusGained();

    // --- The task list ---

    void ShowTaskList();
    void UpdateTaskCards();
    void ScrollToTask(int task);
    void PreviewLessonButtonClicked() { LessonTaskPreviewRequestMsg(currentTaskIndex); }
    void OnClosePreviewButtonClicked();
    void LessonTaskPreviewRequestMsg(int taskNumber);

    // --- Moving between tasks ---

    void LessonTaskStartRequestMsg(LessonTaskCardDetails details);
    Task<> StartTask(LessonTaskCardDetails details);
    void SaveCurrentTask(int task);
    bool ShouldShowTakeABreakDialog(const LessonTaskCardDetails& details) const;
    void LessonTaskStartTransitionMsg();
    void LessonTaskCompleteTransitionMsg();
    void LessonTaskRedoRequestMsg(int taskNumber);
    void OpenFirstTask();
    void CompleteLesson();
    void SaveTrainingComplete(int index);
    void LessonCompletePresentationCompleteMsg();
    void LessonContinueRequestedMsg();
    void LessonRestartRequestedMsg(int startingTask);

    // --- Locked lessons ---

    void OnUnlockLessonSliderValueChanged();
    void ResetUnlockLessonSlider();
    void LessonOverrideLockedMsg(bool isConfirmed);
    void LessonStartQueryClosedMsg(int delayInMilliseconds);

    // --- Leaving ---

    void OnExitButtonClicked();
    void LeaveLesson(); // also reports this to analytics
    void ReturnToLessonsMapMsg();
    void SuggestedTaskBookReadMsg(int bookNumber);
    void SuggestedTaskCardGameStartMsg(std::string gameTitle);
    void OpenPrintables(const std::string& gameTitle);
    void Leave(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default);

    void EnableSafeAreaMsg();
    void DisableSafeAreaMsg(); // gives the open task the whole screen

    Ref<Object> lessonTaskSelectionPanelObj, lessonTaskPanelObj, lessonTasksUIContainer;
    Ref<Object> previewButtonObj, lessonTaskPreviewSelectionPanelObj, lessonTaskPreviewsUIContainer;
    Ref<Object> completedCheckmarkIcon, lockedIcon, footerPanel;
    Ref<CanvasRect> lessonHeader, lessonTaskList; // the header is above the list
    Ref<CanvasGroup> headerBackground;            // appears when the cards are scrolled
    Ref<CanvasGroup> lessonButtons;               // disabled while a task is opening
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
    double startsIgnoredUntil = 0; // so that two quick taps only open one task
    int currentTaskIndex = 0;
    // The task that was next before the child opened one, or -1 if no task is open. After repeating an
    // earlier task, the child continues with this one.
    int previousTask = -1;
    bool isLessonAvailable = false;
    bool isRewarded = false; // whether gifts for this lesson are waiting on the map
    std::vector<Ref<UILessonTaskCard>> uiLessonsTaskCards;
};

} // namespace Older
