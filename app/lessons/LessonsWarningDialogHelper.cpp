#include "app/lessons/LessonsWarningDialogHelper.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Clock.h"

#include <fmt/core.h>

using Helper = LessonsWarningDialogHelper;

static constexpr double HoursPassedToShowWarning = 1;
static constexpr int FirstLessonWithBreaks = 13; // counted from 1

// Reports a dialog and its answers to analytics.
class ToldDialog {
public:
    // If no lesson is open, lessonIndex says which lesson the dialog is about.
    explicit ToldDialog(std::string modalName, int lessonIndex = -1)
        : name(std::move(modalName)), task{.lessonIndex = lessonIndex} {
        if (lessonIndex < 0) task.location = TemporaryData().OpenedFrom(LessonLocation::Lesson);
        AnalyticsManager::I().WarningModalDisplayed(name, task);
    }
    ButtonPressedHandler Answer(const std::string& button, std::function<void()> then = {}) const {
        return [told = *this, button, then] {
            AnalyticsManager::I().WarningModalButtonClicked(button, told.name, told.task);
            if (then) then();
        };
    }

private:
    std::string name;
    WarnedTask task;
};

// --- When to ask ---

bool Helper::HasHourPassed(const ChildHandle& child) {
    return double(Clock::UnixSeconds() - child->StartLessonDT()) / 3600 > HoursPassedToShowWarning;
}

bool Helper::ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson) {
    return HasHourPassed(lesson.Child()) && lesson.CurrentTaskIndex() > 0 && !lesson.IsPreviewMode() &&
           lesson.IsCurrentLessonOrLater() && !lesson.Record().IsOnboarding();
}

bool Helper::ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson) {
    return lesson.Index() == lesson.Child()->CurrentLessonIndex() && !lesson.IsPreviewMode() &&
           !lesson.Record().IsOnboarding() && lesson.CurrentTaskIndex() > 0;
}

bool Helper::IsBreakDue(const ChildHandle& child, int lessonIndex) {
    if (LessonDataManager::LessonNumber(lessonIndex) < FirstLessonWithBreaks ||
        PrefsUtil::HasTakeBreakDialogBeenSeenForCurrentLesson(child->childsId))
        return false;
    const auto last = PrefsUtil::GetLastLessonSurveyResponse(child->childsId);
    return last >= LessonSurveyResponse::JustRight && last <= LessonSurveyResponse::TooHard;
}

bool Helper::ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex) {
    return taskIndex == lesson.CurrentTaskIndex() && lesson.Task(taskIndex)->Type() == TaskType::Book &&
           IsBreakDue(lesson.Child(), lesson.Index());
}

bool Helper::ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson) {
    return !lesson.IsPreviewMode() && lesson.IsCurrentLessonOrLater() && !lesson.IsGrownupGuideLesson() &&
           GrownupGuideUtil::HasUnreadGrownupGuides();
}

// --- Dialogs ---

static std::string About(const ChildHandle& child, std::string_view text) {
    return ChildDataHelpers::InsertChildData(text, child->childsName, child->childsGender);
}

std::optional<DialogDataModel> Helper::ResumeLessonRestartDialog(const OpenedLesson& lesson) {
    const auto& tasks = lesson.Tasks();
    auto indexOf = [&](TaskType type) {
        auto found = std::ranges::find_if(tasks, [&](auto& task) { return task->Type() == type; });
        return found == tasks.end() ? -1 : int(found - tasks.begin());
    };
    return ResumeLessonRestartDialog(
        {.child = lesson.Child(),
         .id = lesson.Record().id,
         .taskIndex = lesson.CurrentTaskIndex(),
         .wordsIndex = indexOf(TaskType::Book) < 0 ? -1 : indexOf(TaskType::WordReading),
         .restart = [](int taskIndex) { LessonEvents::RollbackToTask(taskIndex); }});
}

std::optional<DialogDataModel> Helper::ResumeLessonRestartDialog(const LeftLesson& lesson) {
    if (lesson.taskIndex == lesson.wordsIndex) return {};
    const bool toWords = lesson.wordsIndex >= 0 && lesson.taskIndex > lesson.wordsIndex;
    const int start = toWords ? lesson.wordsIndex : 0;
    const ToldDialog told(toWords ? "resume_lesson_word_reading" : "resume_lesson_task_0",
                          lesson.lessonIndex);
    return DialogDataModel{
        .Variant = DialogVariant::Curriculum,
        .Title = About(lesson.child, "Where would you like {childname} to start from?"),
        .MessageText = toWords ? About(lesson.child, TextOf(DialogText::ResumeAtWordReading))
                               : TextOf(DialogText::ResumeOrRestart),
        .FirstButtonText = "Continue where we left off",
        .FirstButtonPressedHandler =
            told.Answer("continue", [lesson] { lesson.child->RecordStartLesson(lesson.id); }),
        .SecondButtonText = toWords ? "Start at Word Reading" : "Restart lesson",
        .SecondButtonIconType = DialogButtonIconType::Restart,
        .SecondButtonPressedHandler = told.Answer("restart", [lesson, start] { lesson.restart(start); }),
        .ShouldCloseAfterResponse = true,
    };
}

DialogDataModel Helper::ExitLessonEarlyDialog(const std::string& lessonNumber, ButtonPressedHandler exit,
                                              int lessonIndex) {
    const ToldDialog told("exit_lesson_early", lessonIndex);
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Exit lesson " + lessonNumber + " before finishing?",
        .MessageText = TextOf(DialogText::ExitLessonEarly),
        .FirstButtonText = "Exit lesson now",
        .FirstButtonPressedHandler = told.Answer("continue", std::move(exit)),
        .SecondButtonText = "Continue with lesson",
        .SecondButtonPressedHandler = told.Answer("cancel"),
        .ShouldCloseAfterResponse = true,
    };
}

DialogDataModel Helper::UnlockLessonEarlyDialog(ChildHandle child, const std::string& lessonNumber,
                                                std::function<void(bool)> answer, int lessonIndex) {
    const ToldDialog told("unlock_lesson_early", lessonIndex);
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Unlock Lesson " + lessonNumber + " early?",
        .MessageText = About(child, TextOf(DialogText::UnlockLessonEarly)),
        .FirstButtonText = "Unlock now",
        .FirstButtonIconType = DialogButtonIconType::Unlock,
        .FirstButtonPressedHandler = told.Answer("continue", [answer] { answer(true); }),
        .SecondButtonText = "Show activities instead",
        .SecondButtonIconType = DialogButtonIconType::SuggestedActivities,
        .SecondButtonPressedHandler = told.Answer("cancel", [answer] { answer(false); }),
    };
}

static void ReadGuides() {
    AnalyticsManager::I().GrownupGuideOpen(GrownupGuideAnalyticsLocation::WarningDialog);
    LoadingScreenManager::I()->OpenLesson(GrownupGuideUtil::LessonIndex);
}

DialogDataModel Helper::UnreadGrownupGuideDialog(ChildHandle child, std::function<void()> afterSkipping) {
    const ToldDialog told("unread_grownup_guides");
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Before you begin this lesson!",
        .MessageText = About(child, TextOf(DialogText::UnreadGuide)),
        .FirstButtonText = "Skip preparation",
        .FirstButtonType = DialogButtonType::Outline,
        .FirstButtonPressedHandler = told.Answer("skip_preparation"),
        .SecondButtonText = GrownupGuideUtil::UnreadText(GrownupGuideUtil::GetUnreadGrownupGuideCount()),
        .SecondButtonType = DialogButtonType::Detailed,
        .SecondButtonPressedHandler = told.Answer("read_now", &ReadGuides),
        .ShouldCloseAfterResponse = true,
        .AfterCloseCallback = [afterSkipping](DialogCloseSource) { afterSkipping(); },
        .AfterCloseTriggerSources = {DialogCloseSource::FirstButton, DialogCloseSource::CloseButton},
        .CurriculumCtaSubtitle = fmt::format(
            "Recommended ({} mins)", GrownupGuideUtil::GetUnreadGrownupGuideExpectedDurationInMinutes()),
    };
}

Task<Helper::Break> Helper::AskForBreak(ChildHandle child, std::function<void(DialogDataModel)> show,
                                        int lessonIndex) {
    PrefsUtil::SetTakeBreakDialogSeenForCurrentLesson(child->childsId, true);
    const ToldDialog told("take_break_before_book", lessonIndex);
    // Only the dialog holds `question`, so the wait also ends if the dialog closes without an answer, such as
    // when another one replaces it.
    const auto answer = std::make_shared<Break>(Break::NoAnswer);
    auto question = std::make_shared<bool>();
    const std::weak_ptr<bool> open = question;
    show({
        .Title = About(child, "Is {childname} ready to keep going?"),
        .MessageText = About(child, TextOf(DialogText::TakeBreak)),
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

// --- Missing films ---

DialogDataModel Helper::DownloadNotFinishedDialog() {
    return {
        .Character = DialogCharacter::Dad,
        .Title = "Download in progress",
        .MessageText = TextOf(DialogText::FilmStillComes),
        .FirstButtonText = "OK, got it!",
        .ShouldCloseAfterResponse = true,
    };
}

DialogDataModel Helper::OfflineVideoDialog(ButtonPressedHandler retry, ButtonPressedHandler skip) {
    return {
        .Character = DialogCharacter::Dad,
        .Title = "No network connection",
        .MessageText = TextOf(DialogText::FilmNeedsNetwork),
        .FirstButtonText = "Try Again",
        .FirstButtonPressedHandler = std::move(retry),
        .SecondButtonText = "Skip Task",
        .SecondButtonPressedHandler = std::move(skip),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    };
}

DialogDataModel Helper::DownloadFailedDialog(ButtonPressedHandler retry, ButtonPressedHandler skip) {
    LessonEvents::AnalyticsLogVideoError();
    return {
        .Character = DialogCharacter::Duv,
        .Title = "Download Failed",
        .MessageText = TextOf(DialogText::FilmFailed),
        .FirstButtonText = "Retry Download",
        .FirstButtonPressedHandler = std::move(retry),
        .SecondButtonText = "Skip Task",
        .SecondButtonPressedHandler = std::move(skip),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    };
}
