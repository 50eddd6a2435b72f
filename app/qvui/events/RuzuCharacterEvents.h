// RuzuCharacterEvents: events about Ruzu, who drops in on the map.
#pragma once

#include "engine/base/Event.h"

struct RuzuCharacterEvents {
    // RuzuButtonClicked opens Ruzu's sheet of activities. ClickedRuzuInteraction makes her respond there.
    static inline Event<> ClosingIntroduction, TriggerRuzuLandingAnimation, ClickedRuzuInteraction,
        RuzuButtonClicked, SheetOpening, SheetClosed;
};
