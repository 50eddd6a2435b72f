#include "app/lessons/LessonAnalytics.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/events/LessonEvents.h"

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

void LessonAnalytics::Initialize() {
    using Events = LessonEvents;
    Events::ShowTaskInfo.Add(*this, [] { Analytics().LessonInfoViewed(false); });
    Events::MovedToActivity.Add(*this, [this](int activityIndex) {
        if (lesson->IsGrownupGuideLesson())
            Analytics().GrownupGuideActivityShown(lesson->lastOpenedTaskIndex, Type(), activityIndex);
    });

    const auto skipped = [this] {
        return WarnedTask{.taskName = StringExtensions::ToSnakeCase(TaskName()),
                          .location = lesson->location};
    };
    Events::VideoSkipWarningDisplayed.Add(
        *this, [skipped](const std::string& modal) { Analytics().WarningModalDisplayed(modal, skipped()); });
    Events::VideoSkipWarningConfirmed.Add(*this, [skipped](const std::string& modal) {
        Analytics().WarningModalButtonClicked("continue", modal, skipped());
    });
    Events::VideoSkipWarningCancelled.Add(*this, [skipped](const std::string& modal) {
        Analytics().WarningModalButtonClicked("cancel", modal, skipped());
    });

    const auto furthest = [this] {
        const auto task = lesson->Task(std::max(lesson->CurrentTaskIndex(), lesson->lastOpenedTaskIndex));
        return WarnedTask{.taskName = task->taskData->GetTaskName(), .location = lesson->location};
    };
    Events::AnalyticsLogVideoError.Add(
        *this, [furthest] { Analytics().WarningModalDisplayed("download_failed", furthest()); });
    Events::AnalyticsLogVideoRetry.Add(
        *this, [furthest] { Analytics().WarningModalButtonClicked("retry", "download_failed", furthest()); });

    Events::SkippedVideo.Add(*this, [this](float, VideoNameKey film) { VideoSkipped(film); });
}

void LessonAnalytics::ListShown() {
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

void LessonAnalytics::TaskLeft(int activityIndex) {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskExit(lesson->lastOpenedTaskIndex, Type(), activityIndex);
    else
        Analytics().LessonTaskExit(lesson->lastOpenedTaskIndex, activityIndex, Type(), lesson->location);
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
    else if (lesson->location != LessonLocation::SuggestedActivities) // those only open a single task
        Analytics().LessonExit();
}

void LessonAnalytics::VideoSkipped(VideoNameKey film) {
    const bool isGuide = lesson->IsGrownupGuideLesson();
    Analytics().VideoSkip({.name = film,
                           .location = isGuide ? VideoLocation::GrownupGuide : VideoLocation::Lesson,
                           .lessonLocation = lesson->location});
}
