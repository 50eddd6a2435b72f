#include "app/lessons/LessonsWarningDialogHelper.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Clock.h"

#include <fmt/core.h>

using Helper = LessonsWarningDialogHelper;

static constexpr double HoursPassedToShowWarning = 1;
static constexpr int FirstLessonWithBreaks = 13; // as people count

static LessonLocation Location() {
    return HandOver().PendingSuggestedActivityIndex ? LessonLocation::SuggestedActivities
                                                    : LessonLocation::Lesson;
}

// A dialog that is told to analytics, with each of its answers.
class ToldDialog {
public:
    explicit ToldDialog(std::string modalName) : name(std::move(modalName)) {
        AnalyticsManager::I().WarningModalDisplayed(name, -1, "", Location());
    }
    ButtonPressedHandler Answer(const std::string& button, std::function<void()> then = {}) const {
        return [modal = name, button, then] {
            AnalyticsManager::I().WarningModalButtonClicked(button, modal, -1, "", Location());
            if (then) then();
        };
    }

private:
    std::string name;
};

// --- When ---

bool Helper::ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson) {
    const double hours = double(Clock::UnixSeconds() - lesson.Child()->StartLessonDT()) / 3600;
    return hours > HoursPassedToShowWarning && lesson.CurrentTaskIndex() > 0 && !lesson.IsPreviewMode() &&
           lesson.IsCurrentLessonOrLater() && !lesson.Record().IsOnboarding();
}

bool Helper::ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson) {
    return lesson.Index() == lesson.Child()->CurrentLessonIndex() && !lesson.IsPreviewMode() &&
           !lesson.Record().IsOnboarding() && lesson.CurrentTaskIndex() > 0;
}

bool Helper::ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex) {
    const std::string& childId = lesson.Child()->childsId;
    if (taskIndex != lesson.CurrentTaskIndex() || lesson.Task(taskIndex)->Type() != TaskType::Book ||
        LessonDataManager::I()->LessonSequence()->ConvertLessonIndexToReadableNumber(lesson.Index()) <
            FirstLessonWithBreaks ||
        PrefsUtil::HasTakeBreakDialogBeenSeenForCurrentLesson(childId))
        return false;
    const LessonSurveyResponse last = PrefsUtil::GetLastLessonSurveyResponse(childId);
    return last >= LessonSurveyResponse::JustRight && last <= LessonSurveyResponse::TooHard;
}

bool Helper::ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson) {
    return !lesson.IsPreviewMode() && lesson.IsCurrentLessonOrLater() && !lesson.IsGrownupGuideLesson() &&
           GrownupGuideUtil::HasUnreadGrownupGuides();
}

// --- What ---

// Lessons with a book begin anew with the words that the child needs for it, the others with the first task.
void Helper::ShowResumeLessonRestartDialog(const OpenedLesson& lesson) {
    const auto& tasks = lesson.Tasks();
    auto indexOf = [&](TaskType type) {
        auto found = std::ranges::find_if(tasks, [&](auto& task) { return task->Type() == type; });
        return found == tasks.end() ? -1 : int(found - tasks.begin());
    };
    const int words = indexOf(TaskType::Book) < 0 ? -1 : indexOf(TaskType::WordReading);
    if (words >= 0 && lesson.CurrentTaskIndex() == words) return; // that is where the child is
    const bool toWords = words >= 0 && lesson.CurrentTaskIndex() > words;

    const ToldDialog told(toWords ? "resume_lesson_word_reading" : "resume_lesson_task_0");
    const int lessonId = lesson.Record().id, restartIndex = toWords ? words : 0;
    const std::shared_ptr<ChildModel> child = lesson.Child();
    LessonEvents::OpenDialog({
        .Variant = DialogVariant::Curriculum,
        .Title = lesson.Personalize("Where would you like {childname} to start from?"),
        .MessageText =
            toWords ? lesson.Personalize(
                          "For your child to have the best learning experience with {genderpossessive} new "
                          "book, we recommend resuming this lesson with the Word Reading activity.")
                    : "These lessons are most effective when done in a single sitting, as the activities "
                      "relate to one another. Restarting this lesson from the beginning will give your child "
                      "the best learning opportunity.",
        .FirstButtonText = "Continue where we left off",
        .FirstButtonPressedHandler =
            told.Answer("continue", [child, lessonId] { child->RecordStartLesson(lessonId); }),
        .SecondButtonText = toWords ? "Start at Word Reading" : "Restart lesson",
        .SecondButtonIconType = DialogButtonIconType::Restart,
        .SecondButtonPressedHandler =
            told.Answer("restart", [restartIndex] { LessonEvents::RollbackToTask(restartIndex); }),
        .ShouldCloseAfterResponse = true,
    });
}

void Helper::ShowExitLessonEarlyDialog(const OpenedLesson& lesson) {
    const ToldDialog told("exit_lesson_early");
    LessonEvents::OpenDialog({
        .Variant = DialogVariant::Curriculum,
        .Title = "Exit lesson " + lesson.ReadableNumber() + " before finishing?",
        .MessageText = "While you are free to exit a lesson at any time, we recommend that you finish the "
                       "lesson in one sitting with your child.",
        .FirstButtonText = "Exit lesson now",
        .FirstButtonPressedHandler = told.Answer("continue", [] { LessonEvents::ExitLesson(); }),
        .SecondButtonText = "Continue with lesson",
        .SecondButtonPressedHandler = told.Answer("cancel"),
        .ShouldCloseAfterResponse = true,
    });
}

static void ReadGuides(const std::shared_ptr<ChildModel>& child) {
    AnalyticsManager::I().GrownupGuideOpen(GrownupGuideAnalyticsLocation::WarningDialog);
    child->SetLastOpenedLessonIndex(OpenedLesson::GrownupGuides);
    LoadingScreenManager::I()->OpenScene(SceneIndex::Lessons);
}

void Helper::ShowUnreadGrownupGuideDialog(const OpenedLesson& lesson, std::function<void()> afterSkipping) {
    const ToldDialog told("unread_grownup_guides");
    const std::shared_ptr<ChildModel> child = lesson.Child();
    LessonEvents::OpenDialog({
        .Variant = DialogVariant::Curriculum,
        .Title = "Before you begin this lesson!",
        .MessageText =
            lesson.Personalize("You have an unread Grownup Guide for this lesson that is designed to "
                               "set you and {childname} up for success."),
        .FirstButtonText = "Skip preparation",
        .FirstButtonType = DialogButtonType::Outline,
        .FirstButtonPressedHandler = told.Answer("skip_preparation"),
        .SecondButtonText = fmt::format("{} Unread Guides", GrownupGuideUtil::GetUnreadGrownupGuideCount()),
        .SecondButtonType = DialogButtonType::Detailed,
        .SecondButtonPressedHandler = told.Answer("read_now", [child] { ReadGuides(child); }),
        .ShouldCloseAfterResponse = true,
        .AfterCloseCallback = [afterSkipping](DialogCloseSource) { afterSkipping(); },
        .AfterCloseTriggerSources = {DialogCloseSource::FirstButton, DialogCloseSource::CloseButton},
        .CurriculumCtaSubtitle = fmt::format(
            "Recommended ({} mins)", GrownupGuideUtil::GetUnreadGrownupGuideExpectedDurationInMinutes()),
    });
}

Task<Helper::Break> Helper::ShowTakeBreakDialog(Held<OpenedLesson> lesson) {
    PrefsUtil::SetTakeBreakDialogSeenForCurrentLesson(lesson->Child()->childsId, true);
    const ToldDialog told("take_break_before_book");
    // Only the dialog keeps the question: however it goes, also for another dialog, the wait is over.
    const auto answer = std::make_shared<Break>(Break::NoAnswer);
    auto question = std::make_shared<bool>();
    const std::weak_ptr<bool> open = question;
    LessonEvents::OpenDialog({
        .Title = lesson->Personalize("Is {childname} ready to keep going?"),
        .MessageText = lesson->Personalize(
            "Next up is a book and some questions, which take focus! If {childname} needs a break, no "
            "problem.\n\nYou can pause now and come back another time or day. Your progress is saved!"),
        .FirstButtonText = "Keep going with lesson",
        .FirstButtonType = DialogButtonType::Outline,
        .FirstButtonPressedHandler =
            told.Answer("keep_going", [answer, question] { *answer = Break::NotNeeded; }),
        .SecondButtonText = "Take a break",
        .SecondButtonType = DialogButtonType::OutlineError,
        .SecondButtonPressedHandler = told.Answer("take_break", [answer] { *answer = Break::Taken; }),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
    question.reset();
    co_await Until([answer, open] { return *answer != Break::NoAnswer || open.expired(); });
    co_return *answer;
}

// --- Films that are missing ---

void Helper::ShowNetworkErrorDialog() { LessonEvents::OpenDialog(DialogDataModel::NoNetworkConnection()); }

void Helper::ShowDownloadNotFinishedDialog() {
    LessonEvents::OpenDialog({
        .Character = DialogCharacter::Dad,
        .Title = "Download in progress",
        .MessageText = "Hang tight - we're downloading the resources for this task. Please try again in a "
                       "moment.",
        .FirstButtonText = "OK, got it!",
        .ShouldCloseAfterResponse = true,
    });
}

void Helper::ShowOfflineVideoDialog(ButtonPressedHandler retry, ButtonPressedHandler skip) {
    LessonEvents::OpenDialog({
        .Character = DialogCharacter::Dad,
        .Title = "No network connection",
        .MessageText = "This task needs to download a video, but you're offline. Reconnect and try again, or "
                       "skip this task for now.",
        .FirstButtonText = "Try Again",
        .FirstButtonPressedHandler = std::move(retry),
        .SecondButtonText = "Skip Task",
        .SecondButtonPressedHandler = std::move(skip),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
}

void Helper::ShowDownloadFailedDialog(ButtonPressedHandler retry, ButtonPressedHandler skip) {
    LessonEvents::AnalyticsLogVideoError();
    LessonEvents::OpenDialog({
        .Character = DialogCharacter::Duv,
        .Title = "Download Failed",
        .MessageText =
            "An unknown error occurred while attempting to download content.\nPlease try again and "
            "contact support if the error persists.",
        .FirstButtonText = "Retry Download",
        .FirstButtonPressedHandler = std::move(retry),
        .SecondButtonText = "Skip Task",
        .SecondButtonPressedHandler = std::move(skip),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
}
