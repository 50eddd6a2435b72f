#include "app/lessons/LessonAnalytics.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/events/LessonEvents.h"

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

void LessonAnalytics::Initialize() {
    using Events = LessonEvents;
    Events::ShowTaskInfo.Add(*this, [] { Analytics().LessonInfoViewed(false); });
    Events::MovedToActivity.Add(*this, [this](int activityIndex) {
        if (lesson->IsGrownupGuideLesson())
            Analytics().GrownupGuideActivityShown(lastOpenedTaskIndex, Type(), activityIndex);
    });

    auto clicked = [this](const std::string& button, const std::string& modal) {
        Analytics().WarningModalButtonClicked(
            button, modal, -1, StringExtensions::ToSnakeCase(TaskName(lastOpenedTaskIndex)), location);
    };
    Events::VideoSkipWarningDisplayed.Add(*this, [this](const std::string& modal) {
        Analytics().WarningModalDisplayed(
            modal, -1, StringExtensions::ToSnakeCase(TaskName(lastOpenedTaskIndex)), location);
    });
    Events::VideoSkipWarningConfirmed.Add(
        *this, [clicked](const std::string& modal) { clicked("continue", modal); });
    Events::VideoSkipWarningCancelled.Add(*this,
                                          [clicked](const std::string& modal) { clicked("cancel", modal); });

    // Reports about a missing film name its task, which doesn't open without it.
    Events::ShowDownloadNotFinishedDialog.Add(*this,
                                              [this](int taskIndex) { lastOpenedTaskIndex = taskIndex; });
    Events::AnalyticsLogVideoError.Add(*this, [this] {
        Analytics().WarningModalDisplayed("download_failed", -1, TaskName(lastOpenedTaskIndex), location);
    });
    Events::AnalyticsLogVideoRetry.Add(*this, [this] {
        Analytics().WarningModalButtonClicked("retry", "download_failed", -1, TaskName(lastOpenedTaskIndex),
                                              location);
    });

    Events::SkippedVideo.Add(
        *this, [this](float percentComplete, VideoNameKey key) { VideoSkipped(percentComplete, key); });
}

std::string LessonAnalytics::TaskName(int taskIndex) const {
    return lesson->Task(taskIndex)->taskData->GetTaskName();
}

void LessonAnalytics::ListShown() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideLandingShown();
    else
        Analytics().LessonLandingViewed();
}

void LessonAnalytics::TaskStarted() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskStart(lastOpenedTaskIndex, Type());
    else
        Analytics().LessonTaskStart(lastOpenedTaskIndex, Type(), location);
}

void LessonAnalytics::TaskLeft(int activityIndex) {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskExit(lastOpenedTaskIndex, Type(), activityIndex);
    else
        Analytics().LessonTaskExit(lastOpenedTaskIndex, activityIndex, Type(), location);
}

void LessonAnalytics::TaskSkipped() {
    Analytics().WarningModalButtonClicked("skip", "download_failed", -1, TaskName(lastOpenedTaskIndex),
                                          location);
}

void LessonAnalytics::TaskCompleted() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideTaskCompleted(lastOpenedTaskIndex, Type());
    else if (!lesson->Record().IsOnboarding())
        Analytics().LessonTaskCompleted(lastOpenedTaskIndex, Type(), location);
}

void LessonAnalytics::LessonCompleted() {
    if (!lesson->IsPreviewMode()) Analytics().LessonComplete();
}

void LessonAnalytics::LessonLeft() {
    if (lesson->IsGrownupGuideLesson())
        Analytics().GrownupGuideExit();
    else if (location != LessonLocation::SuggestedActivities) // from where only a task is opened
        Analytics().LessonExit();
}

void LessonAnalytics::VideoSkipped(float percentComplete, VideoNameKey key) {
    Analytics().VideoSkip(lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide
                                                         : VideoLocation::Lesson,
                          percentComplete, true, EnumExtensions::ToSnakeCase(key), location);
}
