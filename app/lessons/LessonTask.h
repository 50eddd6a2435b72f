// LessonTask: a task of the open lesson with how far the child and its films are, and what cards and tips say
// about its kind.
#pragma once

#include "app/curriculum/TaskData.h"
#include "engine/assets/Resources.h"
#include "engine/base/Kept.h"

class Element;
class Picture;

class LessonTask : public Kept {
public:
    std::shared_ptr<TaskData> taskData;
    int id = 0; // its place in the lesson
    bool isCompleted = false;
    bool isActiveTask = false; // the next one to do
    bool isUnlocked = false;   // of guides for grown-ups
    std::string taskSubtitle;  // of guides for grown-ups
    Asset<Picture> picture;    // of this task alone: some show the letter of the lesson

    // The task's films. A late one may still come; for want of a skipped one the child has gone on.
    enum class Films { Ready, Coming, Late, Skipped };
    Films films = Films::Ready;
    float videoDownloadPercentage = 0; // from 0 to 1

    TaskType Type() const { return taskData->type; }
    std::string KindName() const; // new-letter; kinds that look alike share one
    // The task's picture, and the colour of everything that belongs to the task.
    std::string GetClassForTaskType() const;
    std::string GetHueClass() const;
    void ShowPicture(const Ref<Element>& place) const; // or that of its kind, which the classes give

    std::string GetLessonPreviewDescription() const; // what it teaches
    std::string GetTaskDetailsTitleText() const;     // above the sounds or words that it teaches
    bool TaskInfoShowsSoundButtons() const;
    std::string GetTaskTipInfo() const; // how a grown-up can help
};
using LessonTasks = std::vector<Held<LessonTask>>;
