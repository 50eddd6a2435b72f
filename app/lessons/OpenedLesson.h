// OpenedLesson: the open lesson, with its tasks and the child's progress. Each step forward is saved at once,
// so that nobody has to repeat a finished task.
#pragma once

#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/engagement/AnalyticsLocations.h"
#include "app/lessons/LessonTask.h"
#include "app/user/GrownupGuideUtil.h"

class ChildModel;
class LessonUserData;
struct ConditionalTaskDataPlacementAssessment;
using ConditionalTasks = std::vector<Asset<ConditionalTaskDataPlacementAssessment>>;

class OpenedLesson : public Kept {
public:
    int lastOpenedTaskIndex = 0;                      // the last task that was opened or skipped
    LessonLocation location = LessonLocation::Lesson; // where that task was opened from

    // Opens the lesson that the current child last opened, with any tutorials for children who start in the
    // middle of the curriculum. Null if the lesson is missing or broken.
    static Held<OpenedLesson> Open(const ConditionalTasks& tutorials);

    const Lesson& Record() const { return lesson; }
    int Index() const { return lessonIndex; }
    const std::string& Name() const { return data.lessonName; }
    std::string Description() const; // includes the child's name and pronouns
    const LessonTasks& Tasks() const { return tasks; }
    Ref<LessonTask> Task(int taskIndex) const; // null if there is no such task
    Ref<LessonTask> LastOpenedTask() const { return Task(lastOpenedTaskIndex); }
    const std::shared_ptr<ChildModel>& Child() const { return child; }
    std::string ChildName() const;                        // for use in texts
    std::string Personalize(std::string_view text) const; // fills in the child's name and pronouns
    Held<LessonUserData> MakeUserData() const;

    bool IsGrownupGuideLesson() const { return lessonIndex == GrownupGuideUtil::LessonIndex; }
    bool IsPreviewMode() const; // whether it's a locked lesson, opened only as a preview
    // Lessons before the child's current one count as done, and so do guides.
    bool IsCurrentLessonOrLater() const;
    // Whether the child is still on this lesson; otherwise, no progress is saved. If the child finishes the
    // lesson on another device, a sync can move her on while it's open here.
    bool IsCurrentLesson() const;
    // Whether tasks have to be done in order: not in a preview, and not in a lesson that counts as done.
    bool TracksProgress() const { return !IsPreviewMode() && IsCurrentLessonOrLater(); }
    std::string ReadableNumber() const;

    // Finds a task by its original index in the lesson's file. Tutorials may have been added before it, so
    // this looks for the first task of the given type from there on. Without a type, returns the same index.
    int FindTask(int indexInLessonFile, std::optional<TaskType> type) const;

    // --- Progress ---

    int CurrentTaskIndex() const { return currentTaskIndex; }
    bool CanOpen(int taskIndex) const;
    void SetTaskIndex(int taskIndex); // can also go back
    // The child may have done some tasks on another device. The more advanced place wins. True if that
    // changed any tasks.
    bool ApplySyncedProgress();
    // Records that the child has done the task, but doesn't move on to the next one: SetTaskIndex does.
    void RecordCompletion(int taskIndex);
    void Complete();             // the whole lesson, after its last task
    int TaskIndexToShow() const; // the task that the list should scroll to

private:
    // Load and SetLesson return false if the lesson is missing or broken.
    bool Load(const ConditionalTasks& tutorials);
    bool SetLesson();
    void AddTutorials(const ConditionalTasks& tutorials);
    int LessonWhereCompleted(ConditionalTaskType tutorial) const;
    void MakeTasks();
    // Updates which tasks are completed and which one is next. True if any of them changed.
    bool UpdateTaskStates();
    void RecordTutorial(const TaskData& tutorial) const;
    void CompleteSuggestedActivity(int taskIndex);
    // Another device may have removed the child from the family. Her progress must not go to anyone else.
    bool IsChildStillCurrent() const;

    Lesson lesson; // its entry in the curriculum
    int lessonIndex = 0;
    LessonData data; // its name and tasks
    LessonTasks tasks;
    std::shared_ptr<ChildModel> child;
    int currentTaskIndex = 0;
};
