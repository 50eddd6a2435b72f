// LessonsEvents: events of the older lesson pages. The current ones use LessonEvents.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct DialogDataModel;

struct LessonsEvents {
    static inline Event<DialogDataModel> OpeningDialog;
    static inline Event<> ClosingDialog, CompletedLessonTaskStartTransition, InitiatingConfetti;
    static inline Event<std::string> BookOpened;
};
