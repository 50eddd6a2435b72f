// LessonTask: a task in the open lesson: whether it's done, whether its films have been downloaded, and the
// texts for its cards and tips.
#pragma once

#include "app/curriculum/TaskData.h"
#include "engine/assets/Resources.h"
#include "engine/base/Kept.h"

class Element;
class Picture;

class LessonTask : public Kept {
public:
    std::shared_ptr<TaskData> taskData;
    int id = 0; // its index in the lesson
    bool isCompleted = false;
    bool isActiveTask = false; // the next one to do
    bool isUnlocked = false;   // only for guides for grown-ups
    std::string taskSubtitle;  // only for guides for grown-ups
    Asset<Picture> picture;    // set if the task has its own, such as one with the lesson's letter

    // The task's films. Late ones may still arrive; Skipped means that the child has moved on without them.
    enum class FilmState { Ready, Pending, Late, Skipped };
    FilmState filmState = FilmState::Ready;
    float videoDownloadPercentage = 0; // from 0 to 1

    TaskType Type() const { return taskData->type; }
    std::string KindName() const; // such as "new-letter"; similar types share a name
    // Style classes for the task's picture, and for the color of everything in the task.
    std::string GetClassForTaskType() const;
    std::string GetHueClass() const;
    // Shows the task's own picture on the element, or else the default one from its style class.
    void ShowPicture(const Ref<Element>& element) const;

    std::string GetLessonPreviewDescription() const; // what the task teaches
    std::string GetTaskDetailsTitleText() const;     // shown above the sounds or words it teaches
    bool TaskInfoShowsSoundButtons() const;
    std::string GetTaskTipInfo() const; // how a grown-up can help

private:
    bool HasPage(ActivityType type) const;
};
using LessonTasks = std::vector<Held<LessonTask>>;

inline constexpr int NoTask = -1; // used instead of a task's index if there's no task
