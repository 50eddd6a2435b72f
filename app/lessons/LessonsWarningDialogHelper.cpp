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
class DialogReport {
public:
    // If no lesson is open, lessonIndex says which lesson the dialog is about.
    explicit DialogReport(std::string modalName, int lessonIndex = -1)
        : name(std::move(modalName)), task{.lessonIndex = lessonIndex} {
        if (lessonIndex < 0) task.location = TemporaryData().OpenedFrom(LessonLocation::Lesson);
        AnalyticsManager::I().WarningModalDisplayed(name, task);
    }
    // A handler for a button, which reports the answer before it calls the action.
    ButtonPressedHandler OnAnswer(const std::string& answer, std::function<void()> action = {}) const {
        return [report = *this, answer, action] {
            AnalyticsManager::I().WarningModalButtonClicked(answer, report.name, report.task);
            if (action) action();
        };
    }

private:
    std::string name;
    WarnedTask task;
};

// --- When to ask ---

bool Helper::HasHourPassed(const ChildHandle& child) {
    const int64_t secondsPassed = Clock::UnixSeconds() - child->StartLessonDT();
    return double(secondsPassed) / 3600 > HoursPassedToShowWarning;
}

bool Helper::ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson) {
    const bool canRestart = lesson.TracksProgress() && lesson.CurrentTaskIndex() > 0;
    return canRestart && !lesson.Record().IsOnboarding() && HasHourPassed(lesson.Child());
}

bool Helper::ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson) {
    const bool isHalfDone = lesson.IsCurrentLesson() && lesson.CurrentTaskIndex() > 0;
    return isHalfDone && !lesson.IsPreviewMode() && !lesson.Record().IsOnboarding();
}

bool Helper::IsBreakDue(const ChildHandle& child, int lessonIndex) {
    if (LessonDataManager::LessonNumber(lessonIndex) < FirstLessonWithBreaks) return false;
    if (PrefsUtil::HasTakeBreakDialogBeenSeenForCurrentLesson(child->childsId)) return false;
    // No break is due if the last lesson was easy, or if nobody said how it went.
    const auto response = PrefsUtil::GetLastLessonSurveyResponse(child->childsId);
    return response >= LessonSurveyResponse::JustRight && response <= LessonSurveyResponse::TooHard;
}

bool Helper::ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex) {
    if (taskIndex != lesson.CurrentTaskIndex()) return false;
    if (lesson.Task(taskIndex)->Type() != TaskType::Book) return false;
    return IsBreakDue(lesson.Child(), lesson.Index());
}

bool Helper::ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson) {
    if (!lesson.TracksProgress() || lesson.IsGrownupGuideLesson()) return false;
    return GrownupGuideUtil::HasUnreadGrownupGuides();
}

// --- Dialogs ---

static std::string Personalize(const ChildHandle& child, std::string_view text) {
    return ChildDataHelpers::InsertChildData(text, child->childsName, child->childsGender);
}

static int IndexOf(TaskType type, const LessonTasks& tasks) {
    for (int i = 0; i < int(tasks.size()); ++i)
        if (tasks[i]->Type() == type) return i;
    return NoTask;
}

std::optional<DialogDataModel> Helper::ResumeLessonRestartDialog(const OpenedLesson& lesson) {
    // The child may go back to the words to practice them for the book. Without a book, that isn't needed.
    const bool hasBook = IndexOf(TaskType::Book, lesson.Tasks()) != NoTask;
    return ResumeLessonRestartDialog(
        {.child = lesson.Child(),
         .id = lesson.Record().id,
         .taskIndex = lesson.CurrentTaskIndex(),
         .wordsIndex = hasBook ? IndexOf(TaskType::WordReading, lesson.Tasks()) : NoTask,
         .restart = [](int taskIndex) { LessonEvents::RollbackToTask(taskIndex); }});
}

std::optional<DialogDataModel> Helper::ResumeLessonRestartDialog(const InterruptedLesson& lesson) {
    // Going on and restarting would both lead to the words.
    if (lesson.taskIndex == lesson.wordsIndex) return {};

    struct Restart {
        int taskIndex;
        const char* analyticsName;
        DialogText message;
        const char* buttonText;
    };
    const bool isPastWords = lesson.wordsIndex != NoTask && lesson.taskIndex > lesson.wordsIndex;
    const Restart restart =
        isPastWords ? Restart{lesson.wordsIndex, "resume_lesson_word_reading",
                              DialogText::ResumeAtWordReading, "Start at Word Reading"}
                    : Restart{0, "resume_lesson_task_0", DialogText::ResumeOrRestart, "Restart lesson"};
    const DialogReport report(restart.analyticsName, lesson.lessonIndex);
    return DialogDataModel{
        .Variant = DialogVariant::Curriculum,
        .Title = Personalize(lesson.child, "Where would you like {childname} to start from?"),
        .MessageText = Personalize(lesson.child, TextOf(restart.message)),
        .FirstButtonText = "Continue where we left off",
        .FirstButtonPressedHandler =
            report.OnAnswer("continue", [lesson] { lesson.child->RecordStartLesson(lesson.id); }),
        .SecondButtonText = restart.buttonText,
        .SecondButtonIconType = DialogButtonIconType::Restart,
        .SecondButtonPressedHandler =
            report.OnAnswer("restart", [lesson, index = restart.taskIndex] { lesson.restart(index); }),
        .ShouldCloseAfterResponse = true,
    };
}

DialogDataModel Helper::ExitLessonEarlyDialog(const std::string& lessonNumber, ButtonPressedHandler exit,
                                              int lessonIndex) {
    const DialogReport report("exit_lesson_early", lessonIndex);
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Exit lesson " + lessonNumber + " before finishing?",
        .MessageText = TextOf(DialogText::ExitLessonEarly),
        .FirstButtonText = "Exit lesson now",
        // For analytics, the grown-up "continues" with leaving the lesson, or "cancels" that.
        .FirstButtonPressedHandler = report.OnAnswer("continue", std::move(exit)),
        .SecondButtonText = "Continue with lesson",
        .SecondButtonPressedHandler = report.OnAnswer("cancel"),
        .ShouldCloseAfterResponse = true,
    };
}

DialogDataModel Helper::UnlockLessonEarlyDialog(ChildHandle child, const std::string& lessonNumber,
                                                std::function<void(bool)> answer, int lessonIndex) {
    const DialogReport report("unlock_lesson_early", lessonIndex);
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Unlock Lesson " + lessonNumber + " early?",
        .MessageText = Personalize(child, TextOf(DialogText::UnlockLessonEarly)),
        .FirstButtonText = "Unlock now",
        .FirstButtonIconType = DialogButtonIconType::Unlock,
        .FirstButtonPressedHandler = report.OnAnswer("continue", [answer] { answer(true); }),
        .SecondButtonText = "Show activities instead",
        .SecondButtonIconType = DialogButtonIconType::SuggestedActivities,
        .SecondButtonPressedHandler = report.OnAnswer("cancel", [answer] { answer(false); }),
    };
}

static void ReadGuides() {
    AnalyticsManager::I().GrownupGuideOpen(GrownupGuideAnalyticsLocation::WarningDialog);
    LoadingScreenManager::I()->OpenLesson(GrownupGuideUtil::LessonIndex);
}

DialogDataModel Helper::UnreadGrownupGuideDialog(ChildHandle child, std::function<void()> afterSkipping) {
    const DialogReport report("unread_grownup_guides");
    return {
        .Variant = DialogVariant::Curriculum,
        .Title = "Before you begin this lesson!",
        .MessageText = Personalize(child, TextOf(DialogText::UnreadGuide)),
        .FirstButtonText = "Skip preparation",
        .FirstButtonType = DialogButtonType::Outline,
        .FirstButtonPressedHandler = report.OnAnswer("skip_preparation"),
        .SecondButtonText = GrownupGuideUtil::UnreadText(GrownupGuideUtil::GetUnreadGrownupGuideCount()),
        .SecondButtonType = DialogButtonType::Detailed,
        .SecondButtonPressedHandler = report.OnAnswer("read_now", &ReadGuides),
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
    const DialogReport report("take_break_before_book", lessonIndex);
    const auto answer = std::make_shared<Break>(Break::NoAnswer);
    // The dialog may close without an answer, such as when another one replaces it. To notice that, its first
    // button gets the only reference to an object, and the wait below ends when that object is gone.
    auto dialogLifetime = std::make_shared<bool>();
    const std::weak_ptr<bool> openDialog = dialogLifetime;
    show({
        .Title = Personalize(child, "Is {childname} ready to keep going?"),
        .MessageText = Personalize(child, TextOf(DialogText::TakeBreak)),
        .FirstButtonText = "Keep going with lesson",
        .FirstButtonType = DialogButtonType::Outline,
        .FirstButtonPressedHandler = report.OnAnswer(
            "keep_going", [answer, lifetime = std::move(dialogLifetime)] { *answer = Break::NotNeeded; }),
        .SecondButtonText = "Take a break",
        .SecondButtonType = DialogButtonType::OutlineError,
        .SecondButtonPressedHandler = report.OnAnswer("take_break", [answer] { *answer = Break::Taken; }),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
    co_await Until([answer, openDialog] { return *answer != Break::NoAnswer || openDialog.expired(); });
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
