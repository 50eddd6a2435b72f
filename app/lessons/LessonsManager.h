// LessonsManager: leads through a lesson, from its list of tasks into a task and back, until the last one is
// done and the map is next. Pages and parts of the lesson tell it with LessonEvents what the child does.
//
// Only one thing happens at a time: what is asked for meanwhile is passed over.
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

    // --- Set-up ---

    void Created() override;
    void Destroyed() override;
    void RegisterEvents();
    void BuildPage();
    void BeginWithTaskList();
    void BeginWithDirectTask();

    // --- From task to task ---

    bool IsSuggestedActivity() const { // one task, which a card of Ruzu's has opened
        return lesson->location == LessonLocation::SuggestedActivities;
    }
    // Whatever goes wrong in the step, the child gets back to the list.
    void Begin(Task<> step);
    Task<> Safely(Task<> step);
    Task<> OpenTask(int taskIndex);
    Task<> CompleteTask();
    Task<> SkipTask(int taskIndex);
    Task<> CompleteLesson();
    Task<> CloseTask(bool celebrates);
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

    bool opensGrownupZone = false; // to which whoever has read guides comes back
    State state = State::TaskList;
    bool isDirectTaskLaunch = false; // the app was sent to one task, and nothing is kept of it
};
