// LessonsManager: runs a lesson, from the task list into each task and back, until the last one is done and
// the map opens. Its pages and parts report what the child does through LessonEvents.
//
// Only one thing happens at a time. Other requests are ignored in the meantime.
#pragma once

#include "app/lessons/ActivitiesController.h"
#include "app/lessons/BeeAnimator.h"
#include "app/lessons/LessonAnalytics.h"
#include "app/lessons/LessonPreviewInfoController.h"
#include "app/lessons/LessonVideos.h"
#include "app/lessons/TaskListingController.h"
#include "app/lessons/TaskModalsController.h"
#include "app/lessons/TaskObjects.h"
#include "app/lessons/TooltipController.h"
#include "app/lessons/TransitionAnimationController.h"
#include "app/shell/LoadingScreenVariant.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonsManager : public Script {
public:
    bool IsOpenTaskCompleted() const { return lesson->LastOpenedTask()->isCompleted; }

    void Fields(Archive& archive) override;

private:
    enum class State { TaskList, Opening, InTask, Closing, LessonComplete, Leaving };

    // --- Setup ---

    void Created() override;
    void Destroyed() override;
    void RegisterEvents();
    void ShareLessonNumber();
    void BuildPage();
    void BeginWithTaskList();
    void BeginWithDirectTask();

    // --- Tasks ---

    // Whether a single task was opened from one of Ruzu's cards, without the rest of its lesson.
    bool IsSuggestedActivity() const { return lesson->location == LessonLocation::SuggestedActivities; }
    bool HasTaskList() const { return lesson->Tasks().size() > 1; } // a lesson's only task opens right away
    bool IsForGrownups(const LessonTask& task) const;
    void Begin(Task<> step);    // runs the step with Safely, and doesn't wait for it
    Task<> Safely(Task<> step); // if the step fails, the child returns to the task list
    Task<> OpenTask(int taskIndex);
    Task<> CompleteTask();
    Task<> CompleteDirectTask();
    Task<> SkipTask(int taskIndex);
    Task<> CompleteLesson();
    // CloseTask and CelebrateTask return to the task list, or leave the lesson if it has none.
    Task<> CloseTask();
    Task<> CelebrateTask();
    bool GetsStar(int taskIndex) const;
    // A star lands on the card of the task just completed, if one is given.
    void FillTaskList(int taskIndexJustCompleted = NoTask);
    void ShowTaskList(int taskIndexJustCompleted = NoTask);
    void ScrollToTask();
    void LeaveTask(int pageIndex);      // before the task is complete
    void RollBackToTask(int taskIndex); // restarts the lesson from an earlier task

    void AskWhetherToLeave();
    void LeaveLesson(LoadingScreenVariant variant);
    void OfferRestartIfDue(); // asks whether to restart a lesson that was started over an hour ago

    Ref<Document> mainDocument;
    Ref<TaskObjects> taskObjects;
    Ref<BeeAnimator> beeAnimator;
    ConditionalTasks tutorials;
    Asset<TooltipTextSO> tooltipTexts;

    Held<OpenedLesson> lesson;
    Held<LessonUserData> userData;
    Held<LessonAnalytics> analytics;
    Held<LessonVideos> videos;
    Held<TaskListingController> listing;
    Held<ActivitiesController> activities;
    Held<TransitionAnimationController> transition;
    Held<TooltipController> tooltips;
    Held<TaskModalsController> modals;
    Held<LessonPreviewInfoController> preview;

    bool cameFromGrownupZone = false; // whether leaving the guides leads back to the grown-up zone
    State state = State::TaskList;
    bool isDirectTaskLaunch = false; // the lesson was opened for a single task, and no progress is saved
};
