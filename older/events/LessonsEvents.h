// LessonsEvents: the older lesson pages. Those of today have LessonEvents.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct DialogDataModel;

struct LessonsEvents {
    static inline Event<DialogDataModel> OpeningDialog;
    static inline Event<> ClosingDialog, CompletedLessonTaskStartTransition, InitiatingConfetti;
    static inline Event<std::string> BookOpened;
};
