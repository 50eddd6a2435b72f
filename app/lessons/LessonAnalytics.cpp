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

    auto displayed = [this](const std::string& modal) {
        Analytics().WarningModalDisplayed(modal, -1, TaskName(), location);
    };
    auto clicked = [this](const std::string& button, const std::string& modal) {
        Analytics().WarningModalButtonClicked(button, modal, -1, TaskName(), location);
    };
    Events::VideoSkipWarningDisplayed.Add(*this, displayed);
    Events::VideoSkipWarningConfirmed.Add(
        *this, [clicked](const std::string& modal) { clicked("continue", modal); });
    Events::VideoSkipWarningCancelled.Add(*this,
                                          [clicked](const std::string& modal) { clicked("cancel", modal); });
    Events::AnalyticsLogVideoError.Add(*this, [displayed] { displayed("download_failed"); });
    Events::AnalyticsLogVideoRetry.Add(*this, [clicked] { clicked("retry", "download_failed"); });

    Events::SkippedVideo.Add(
        *this, [this](float percentComplete, VideoNameKey key) { VideoSkipped(percentComplete, key); });
}

std::string LessonAnalytics::TaskName() const {
    return StringExtensions::ToSnakeCase(lesson->Task(lastOpenedTaskIndex)->taskData->GetTaskName());
}

void LessonAnalytics::ListShown() {
    lesson->IsGrownupGuideLesson() ? Analytics().GrownupGuideLandingShown()
                                   : Analytics().LessonLandingViewed();
}

void LessonAnalytics::TaskStarted() {
    lesson->IsGrownupGuideLesson() ? Analytics().GrownupGuideTaskStart(lastOpenedTaskIndex, Type())
                                   : Analytics().LessonTaskStart(lastOpenedTaskIndex, Type(), location);
}

void LessonAnalytics::TaskLeft(int activityIndex) {
    lesson->IsGrownupGuideLesson()
        ? Analytics().GrownupGuideTaskExit(lastOpenedTaskIndex, Type(), activityIndex)
        : Analytics().LessonTaskExit(lastOpenedTaskIndex, activityIndex, Type(), location);
}

void LessonAnalytics::TaskSkipped() {
    Analytics().WarningModalButtonClicked("skip", "download_failed", -1, TaskName(), location);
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
    lesson->IsGrownupGuideLesson() ? Analytics().GrownupGuideExit() : Analytics().LessonExit();
}

void LessonAnalytics::VideoSkipped(float percentComplete, VideoNameKey key) {
    Analytics().VideoSkip(lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide
                                                         : VideoLocation::Lesson,
                          percentComplete, true, EnumExtensions::ToSnakeCase(key), location);
}
