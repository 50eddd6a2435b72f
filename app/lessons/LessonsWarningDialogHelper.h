// LessonsWarningDialogHelper: what a lesson asks the grown-up, and when to ask it.
#pragma once

#include "app/lessons/OpenedLesson.h"
#include "app/qvui/DialogDataModel.h"
#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

// A lesson that was started more than an hour ago and can be restarted.
struct InterruptedLesson {
    ChildHandle child;
    int id = 0;
    int taskIndex = 0;       // the child's current task
    int wordsIndex = NoTask; // the task that practices the words for the lesson's book, if there's a book
    std::function<void(int)> restart; // restarts from the given task
    int lessonIndex = -1;             // for analytics; -1 stands for the open lesson
};

struct LessonsWarningDialogHelper {
    // --- When to ask ---

    // An hour after starting a lesson, it may be better to restart it.
    static bool ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson);
    static bool ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson);
    // A break is only suggested before a book, and only if the last lesson wasn't easy.
    static bool ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex);
    static bool ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson);

    // The same checks for any page: whether the child started the lesson more than an hour ago, and whether
    // to suggest a break before a book in this lesson.
    static bool HasHourPassed(const ChildHandle& child);
    static bool IsBreakDue(const ChildHandle& child, int lessonIndex);

    // --- Dialogs. Creating one reports it to analytics, and so does answering it ---
    // Pages without an OpenedLesson pass the lesson's index for analytics.

    // Asks whether to resume the lesson where the child left off or to restart it. Empty if the child is
    // already at the task that the lesson would restart from.
    static std::optional<DialogDataModel> ResumeLessonRestartDialog(const OpenedLesson& lesson);
    // Restarts at the words for the lesson's book if the child is past them, otherwise at the first task.
    static std::optional<DialogDataModel> ResumeLessonRestartDialog(const InterruptedLesson& lesson);
    static DialogDataModel ExitLessonEarlyDialog(const std::string& lessonNumber, ButtonPressedHandler exit,
                                                 int lessonIndex = -1);
    // `answer` receives whether to open the lesson now. The page then has to close the dialog.
    static DialogDataModel UnlockLessonEarlyDialog(ChildHandle child, const std::string& lessonNumber,
                                                   std::function<void(bool)> answer, int lessonIndex = -1);
    static DialogDataModel UnreadGrownupGuideDialog(ChildHandle child, std::function<void()> afterSkipping);

    enum class Break { Taken, NotNeeded, NoAnswer }; // NoAnswer: the dialog was closed in some other way
    static Task<Break> AskForBreak(ChildHandle child, std::function<void(DialogDataModel)> show,
                                   int lessonIndex = -1);

    // These are about missing films. Only DownloadFailedDialog reports itself, and callers report the
    // answers.
    static DialogDataModel OfflineVideoDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
    static DialogDataModel DownloadNotFinishedDialog();
    static DialogDataModel DownloadFailedDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
};
