// DragAndDropEvents: what has been dragged on any page. A page that heeds only its own slots listens to them.
#pragma once

#include "engine/base/Event.h"

struct DragAndDropEvents {
    static inline Event<> SlotFilled, CorrectAnswerReturned;
    static inline Event<int> SpellingSlotFilled; // the slot's index
};
