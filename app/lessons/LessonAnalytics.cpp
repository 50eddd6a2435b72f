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
            Analytics().GrownupGuideActivityShown(lesson->lastOpenedTaskIndex, Type(), activityIndex);
    });

    auto clicked = [this](const std::string& button, const std::string& modal) {
        Analytics().WarningModalButtonClicked(button, modal, -1, StringExtensions::ToSnakeCase(TaskName()),
                                              lesson->location);
    };
    Events::VideoSkipWarningDisplayed.Add(*this, [this](const std::string& modal) {
        Analytics().WarningModalDisplayed(modal, -1, StringExtensions::ToSnakeCase(TaskName()),
                                          lesson->location);
    });
    Events::VideoSkipWarningConfirmed.Add(
        *this, [clicked](const std::string& modal) { clicked("continue", modal); });
    Events::VideoSkipWarningCancelled.Add(*this,
                                          [clicked](const std::string& modal) { clicked("cancel", modal); });

    Events::AnalyticsLogVideoError.Add(*this, [this] {
        Analytics().WarningModalDisplayed("download_failed", -1, TaskName(), lesson->location);
    });
    Events::AnalyticsLogVideoRetry.Add(*this, [this] {
        Analytics().WarningModalButtonClicked("retry", "download_failed", -1, TaskName(), lesson->location);
    });

    Events::SkippedVideo.Add(
        *this, [this](float percentComplete, VideoNameKey key) { VideoSkipped(percentComplete, key); });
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
    Analytics().WarningModalButtonClicked("skip", "download_failed", -1, TaskName(), lesson->location);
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
    else if (lesson->location != LessonLocation::SuggestedActivities) // from where only a task is opened
        Analytics().LessonExit();
}

void LessonAnalytics::VideoSkipped(float percentComplete, VideoNameKey key) {
    Analytics().VideoSkip(lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide
                                                         : VideoLocation::Lesson,
                          percentComplete, true, EnumExtensions::ToSnakeCase(key), lesson->location);
}
