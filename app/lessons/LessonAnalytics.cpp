#include "app/lessons/LessonAnalytics.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/events/LessonEvents.h"

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

void LessonAnalytics::Initialize() {
    using Events = LessonEvents;
    Events::ShowTaskInfo.Add(*this, [] { Analytics().LessonInfoViewed(/*timeLocked*/ false); });
    Events::MovedToActivity.Add(*this, [this](int activityIndex) {
        if (lesson->IsGrownupGuideLesson())
            Analytics().GrownupGuideActivityShown(lesson->lastOpenedTaskIndex, Type(), activityIndex);
    });

    Events::VideoSkipWarningDisplayed.Add(*this, [this](const std::string& modal) {
        Analytics().WarningModalDisplayed(modal, TaskWithVideo());
    });
    Events::VideoSkipWarningConfirmed.Add(*this, [this](const std::string& modal) {
        Analytics().WarningModalButtonClicked("continue", modal, TaskWithVideo());
    });
    Events::VideoSkipWarningCancelled.Add(*this, [this](const std::string& modal) {
        Analytics().WarningModalButtonClicked("cancel", modal, TaskWithVideo());
    });
    Events::SkippedVideo.Add(*this, [this](float, VideoNameKey film) { VideoSkipped(film); });

    Events::AnalyticsLogVideoError.Add(
        *this, [this] { Analytics().WarningModalDisplayed("download_failed", FurthestTask()); });
    Events::AnalyticsLogVideoRetry.Add(
        *this, [this] { Analytics().WarningModalButtonClicked("retry", "download_failed", FurthestTask()); });
}

WarnedTask LessonAnalytics::TaskWithVideo() const {
    return {.taskName = StringExtensions::ToSnakeCase(TaskName()), .location = lesson->location};
}

WarnedTask LessonAnalytics::FurthestTask() const {
    const auto task = lesson->Task(std::max(lesson->CurrentTaskIndex(), lesson->lastOpenedTaskIndex));
    return {.taskName = task->taskData->GetTaskName(), .location = lesson->location};
}

void LessonAnalytics::LessonOpened() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideLandingShown();
    else
        Analytics().LessonLandingViewed();
}

void LessonAnalytics::TaskStarted() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskStart(lesson->lastOpenedTaskIndex, Type());
    else
        Analytics().LessonTaskStart(lesson->lastOpenedTaskIndex, Type(), lesson->location);
}

void LessonAnalytics::TaskLeft(int pageIndex) {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskExit(lesson->lastOpenedTaskIndex, Type(), pageIndex);
    else
        Analytics().LessonTaskExit(lesson->lastOpenedTaskIndex, pageIndex, Type(), lesson->location);
}

void LessonAnalytics::TaskSkipped() {
    Analytics().WarningModalButtonClicked("skip", "download_failed",
                                          {.taskName = TaskName(), .location = lesson->location});
}

void LessonAnalytics::TaskCompleted() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskCompleted(lesson->lastOpenedTaskIndex, Type());
    else if (!lesson->Record().IsOnboarding())
        Analytics().LessonTaskCompleted(lesson->lastOpenedTaskIndex, Type(), lesson->location);
}

void LessonAnalytics::LessonCompleted() {
    if (!lesson->IsPreviewMode()) Analytics().LessonComplete();
}

void LessonAnalytics::LessonLeft() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideExit();
    else if (lesson->location != LessonLocation::SuggestedActivities) // which aren't whole lessons
        Analytics().LessonExit();
}

void LessonAnalytics::VideoSkipped(VideoNameKey film) {
    const auto location =
        lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide : VideoLocation::Lesson;
    Analytics().VideoSkip({.name = film, .location = location, .lessonLocation = lesson->location});
}
