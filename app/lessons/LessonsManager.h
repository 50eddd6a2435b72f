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
    void BuildPage();
    void BeginWithTaskList();
    void BeginWithDirectTask();

    // --- Tasks ---

    bool IsSuggestedActivity() const { // a single task, opened from one of Ruzu's cards
        return lesson->location == LessonLocation::SuggestedActivities;
    }
    // If the step fails, the child returns to the task list.
    void Begin(Task<> step);
    Task<> Safely(Task<> step);
    Task<> OpenTask(int taskIndex);
    Task<> CompleteTask();
    Task<> SkipTask(int taskIndex);
    Task<> CompleteLesson();
    // Both return to the task list, or leave the lesson after its only task.
    Task<> CloseTask();
    Task<> CelebrateTask();
    void FillTaskList(int taskIndexJustCompleted = -1);
    void ShowTaskList(int taskIndexJustCompleted = -1);
    void ScrollToTask();
    void LeaveTask(int activityIndex);
    void RollBackToTask(int taskIndex);

    void AskWhetherToLeave();
    void LeaveLesson(LoadingScreenVariant variant);
    void OfferRestart();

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

    bool cameFromGrownupZone = false; // then leaving a guide leads back there
    State state = State::TaskList;
    bool isDirectTaskLaunch = false; // opened for a single task, without saving progress
};
