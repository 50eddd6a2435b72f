// MatchWordEvents: events of the page where a word is dragged to the matching picture.
#pragma once

#include "engine/base/Event.h"

struct MatchWordEvents {
    static inline Event<> SlotFilled, SlotEmptied;
};
