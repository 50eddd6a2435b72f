// LessonPreviewEvents: the preview of a lesson that is about to begin.
#pragma once

#include "engine/base/Event.h"

struct LessonPreviewData;

struct LessonPreviewEvents {
    static inline Event<LessonPreviewData> OpenLessonPreview;
    static inline Event<> CloseLessonPreview;
    static inline Event<int, bool> LessonRequested;
    static inline Event<int> LessonUnlockedEarly;
    static inline Event<> ExitLessonPreview, UnlockEarlyConfirmDialogCloseButtonPressed, ReadNowButtonClicked;
};
