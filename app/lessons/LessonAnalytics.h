// LessonAnalytics: tells how the open lesson is used. Guides for grown-ups are told apart from children's
// lessons.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/lessons/OpenedLesson.h"

class LessonAnalytics : public Kept {
public:
    LessonAnalytics(Held<OpenedLesson> openedLesson) : lesson(std::move(openedLesson)) {}

    // Tasks that a suggestion has led to are told as such.
    LessonLocation location = LessonLocation::Lesson;
    int lastOpenedTaskIndex = 0;

    void ListShown();
    void TaskStarted();
    void TaskLeft(int activityIndex);
    void TaskSkipped(); // for want of its film
    void TaskCompleted();
    void LessonCompleted();
    void LessonLeft();

protected:
    void Initialize() override;

private:
    TaskType Type() const { return lesson->Task(lastOpenedTaskIndex)->Type(); }
    std::string TaskName(int taskIndex) const;
    void VideoSkipped(float percentComplete, VideoNameKey key);

    const Held<OpenedLesson> lesson;
};
