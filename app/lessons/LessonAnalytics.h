// LessonAnalytics: reports how the open lesson is used. Guides for grown-ups are reported separately from
// children's lessons.
#pragma once

#include "app/lessons/OpenedLesson.h"

struct WarnedTask;

class LessonAnalytics : public Kept {
public:
    LessonAnalytics(Held<OpenedLesson> openedLesson) : lesson(std::move(openedLesson)) {}

    void LessonOpened(); // not for a task that was opened directly
    void TaskStarted();
    void TaskLeft(int pageIndex);
    void TaskSkipped(); // because its film is missing
    void TaskCompleted();
    void LessonCompleted();
    void LessonLeft();

protected:
    void Initialize() override;

private:
    TaskType Type() const { return lesson->LastOpenedTask()->Type(); }
    std::string TaskName() const { return lesson->LastOpenedTask()->taskData->GetTaskName(); }
    WarnedTask TaskWithVideo() const;
    WarnedTask FurthestTask() const; // the furthest task that has been or can be opened
    void VideoSkipped(VideoNameKey film);

    const Held<OpenedLesson> lesson;
};
