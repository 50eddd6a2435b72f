// LessonAnalytics: reports how the open lesson is used. Guides for grown-ups are reported separately from
// children's lessons.
#pragma once

#include "app/lessons/OpenedLesson.h"

struct WarnedTask;

class LessonAnalytics : public Kept {
public:
    LessonAnalytics(Held<OpenedLesson> openedLesson) : lesson(std::move(openedLesson)) {}

    void ListShown();
    void TaskStarted();
    void TaskLeft(int activityIndex);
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
    WarnedTask FurthestTask() const; // the furthest one that has been opened or can be
    void VideoSkipped(VideoNameKey film);

    const Held<OpenedLesson> lesson;
};
