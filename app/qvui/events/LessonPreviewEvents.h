// LessonPreviewEvents: events of the preview shown before a lesson begins.
#pragma once

#include "engine/base/Event.h"

struct LessonPreviewData;

struct LessonPreviewEvents {
    static inline Event<LessonPreviewData> OpenLessonPreview;
    static inline Event<> CloseLessonPreview;       // only reports that the preview was dismissed
    static inline Event<int, bool> LessonRequested; // the lesson's index, and whether it's a preview
    static inline Event<int> LessonUnlockedEarly;
    static inline Event<> ExitLessonPreview, UnlockEarlyConfirmDialogCloseButtonPressed, ReadNowButtonClicked;
};
