// LessonsWarningDialogHelper: what a lesson asks the grown-up, and when.
#pragma once

#include "app/lessons/OpenedLesson.h"
#include "app/qvui/DialogDataModel.h"
#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

// A lesson that was left for hours, and may begin again.
struct LeftLesson {
    ChildHandle child;
    int id = 0;
    int taskIndex = 0;                // to which the child has come
    int wordsIndex = -1;              // of the task with the words that its book needs; -1 without a book
    std::function<void(int)> restart; // at a task
    int lessonIndex = -1;
};

struct LessonsWarningDialogHelper {
    // --- When ---

    // An hour after the lesson was begun it may be better to begin again.
    static bool ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson);
    static bool ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson);
    // Before a book, if the last lessons were no child's play.
    static bool ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex);
    static bool ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson);

    // The same for any pages: whether the child's lesson was begun more than an hour ago, and whether a book
    // in this lesson comes after a break.
    static bool HasHourPassed(const ChildHandle& child);
    static bool IsBreakDue(const ChildHandle& child, int lessonIndex);

    // --- The dialogs. Analytics hear of each as it is made, and of the answer ---
    // Pages without an OpenedLesson give the lesson's index, so that analytics know it.

    // None where the child stands at the very task with which it would begin anew.
    static std::optional<DialogDataModel> ResumeLessonRestartDialog(const OpenedLesson& lesson);
    // Lessons with a book begin anew with the words for it, the others with the first task.
    static std::optional<DialogDataModel> ResumeLessonRestartDialog(const LeftLesson& lesson);
    static DialogDataModel ExitLessonEarlyDialog(const std::string& lessonNumber, ButtonPressedHandler exit,
                                                 int lessonIndex = -1);
    // The page closes it, as soon as it has its answer: whether the lesson opens now.
    static DialogDataModel UnlockLessonEarlyDialog(ChildHandle child, const std::string& lessonNumber,
                                                   std::function<void(bool)> answer, int lessonIndex = -1);
    static DialogDataModel UnreadGrownupGuideDialog(ChildHandle child, std::function<void()> afterSkipping);

    enum class Break { Taken, NotNeeded, NoAnswer }; // no answer: the dialog was closed otherwise
    static Task<Break> AskForBreak(ChildHandle child, std::function<void(DialogDataModel)> show,
                                   int lessonIndex = -1);

    static DialogDataModel OfflineVideoDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
    static DialogDataModel DownloadNotFinishedDialog();
    static DialogDataModel DownloadFailedDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
};
