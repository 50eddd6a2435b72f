// MatchWordEvents: words that are laid from letters.
#pragma once

#include "engine/base/Event.h"

struct MatchWordEvents {
    static inline Event<> SlotFilled, SlotEmptied;
};
