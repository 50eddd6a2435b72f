// LessonsWarningDialogHelper: what a lesson asks the grown-up, and when.
#pragma once

#include "app/lessons/OpenedLesson.h"
#include "app/qvui/DialogDataModel.h"
#include "engine/base/Task.h"

struct LessonsWarningDialogHelper {
    // --- When ---

    // An hour after the lesson was begun it may be better to begin again.
    static bool ShouldShowResumeLessonRestartDialog(const OpenedLesson& lesson);
    static bool ShouldShowExitLessonEarlyDialog(const OpenedLesson& lesson);
    // Before a book, if the last lessons were no child's play.
    static bool ShouldShowTakeBreakDialog(const OpenedLesson& lesson, int taskIndex);
    static bool ShouldShowUnreadGrownupGuideDialog(const OpenedLesson& lesson);

    // --- What. The answers arrive as LessonEvents ---

    static void ShowResumeLessonRestartDialog(const OpenedLesson& lesson);
    static void ShowExitLessonEarlyDialog(const OpenedLesson& lesson);
    static void ShowUnreadGrownupGuideDialog(const OpenedLesson& lesson, std::function<void()> afterSkipping);

    enum class Break { Taken, NotNeeded, NoAnswer }; // no answer: the dialog was closed otherwise
    static Task<Break> ShowTakeBreakDialog(Held<OpenedLesson> lesson);

    static void ShowNetworkErrorDialog();
    static void ShowOfflineVideoDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
    static void ShowDownloadNotFinishedDialog();
    static void ShowDownloadFailedDialog(ButtonPressedHandler retry, ButtonPressedHandler skip);
};
