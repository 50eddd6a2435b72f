// DragAndDropEvents: drag-and-drop events from all pages. Slots also have their own events.
#pragma once

#include "engine/base/Event.h"

struct DragAndDropEvents {
    // CorrectAnswerReturned: the card with the right word was dropped outside the slots.
    static inline Event<> SlotFilled, CorrectAnswerReturned;
    static inline Event<int> SpellingSlotFilled; // the slot's index
};
