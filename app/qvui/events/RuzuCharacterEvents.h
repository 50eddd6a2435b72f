// RuzuCharacterEvents: events about Ruzu, who drops in on the map.
#pragma once

#include "engine/base/Event.h"

struct RuzuCharacterEvents {
    static inline Event<> ClosingIntroduction, TriggerRuzuLandingAnimation, ClickedRuzuInteraction,
        RuzuButtonClicked, SheetOpening, SheetClosed;
};
