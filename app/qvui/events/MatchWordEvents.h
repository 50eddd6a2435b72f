// MatchWordEvents: the page on which a word is dragged to the picture that it names.
#pragma once

#include "engine/base/Event.h"

struct MatchWordEvents {
    static inline Event<> SlotFilled, SlotEmptied;
};
