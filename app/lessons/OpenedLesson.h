// OpenedLesson: the lesson that is on show, with its tasks and how far the child is in it. Each step forward
// is kept at once, so that nobody has to do a finished task twice.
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
    int lastOpenedTaskIndex = 0;                      // also if its film is missing
    LessonLocation location = LessonLocation::Lesson; // where the child has found the task on show

    // The one that the current child has opened last, with the tutorials that a child who starts in the
    // middle needs. None if there is no such lesson or if it is broken.
    static Held<OpenedLesson> Open(const ConditionalTasks& tutorials);

    const Lesson& Record() const { return lesson; }
    int Index() const { return index; }
    const std::string& Name() const { return data.lessonName; }
    std::string Description() const; // speaks about the child
    const LessonTasks& Tasks() const { return tasks; }
    Ref<LessonTask> Task(int taskIndex) const; // none outside of the lesson
    Ref<LessonTask> LastOpenedTask() const { return Task(lastOpenedTaskIndex); }
    const std::shared_ptr<ChildModel>& Child() const { return child; }
    std::string ChildName() const;                        // for texts
    std::string Personalize(std::string_view text) const; // a text that speaks about the child
    Held<LessonUserData> MakeUserData() const;

    bool IsGrownupGuideLesson() const { return index == GrownupGuideUtil::LessonIndex; }
    bool IsPreviewMode() const;
    // Lessons before the child's own count as done, and so do guides: nothing is kept there.
    bool IsCurrentLessonOrLater() const;
    // Whether the child is still at this lesson; only then is its progress kept. A sync can bring her further
    // while the lesson is open here, if she has finished it on another device.
    bool IsCurrentLesson() const;
    std::string ReadableNumber() const;

    // A card knows where a task stands in the lesson's file; tutorials may have joined before it. Without a
    // type it is the one in that place.
    int FindTask(int placeInFile, std::optional<TaskType> type) const;

    // --- Progress ---

    int CurrentTaskIndex() const { return currentTaskIndex; }
    bool CanOpen(int taskIndex) const;
    void SetTaskIndex(int taskIndex); // also back
    // Follows what a sync has brought from another device: whoever is further holds. Whether that has changed
    // the tasks.
    bool CatchUp();
    void CompleteTask(int taskIndex); // all but the step to the next one
    void Complete();
    // Where the list should begin.
    int TaskToShow() const;

private:
    bool Load(const ConditionalTasks& tutorials); // whether it is there, and whole
    void AddTutorials(const ConditionalTasks& tutorials);
    int LessonOfTutorial(const std::string& key) const;
    void MakeTasks();
    bool MarkTasks(); // whether one of them has changed
    // Another device may have taken the child off the family: nobody else gets her steps.
    bool IsChildThere() const;

    Lesson lesson;
    int index = 0;
    LessonData data;
    LessonTasks tasks;
    std::shared_ptr<ChildModel> child;
    int currentTaskIndex = 0;
};
