// LoadingScreenEvents: the overlay between two scenes.
#pragma once

#include "engine/base/Event.h"

struct LoadingScreenEvents {
    static inline Event<> OpeningLoadingScreen, OpenedLoadingScreen, ClosingLoadingScreen,
        ClosedLoadingScreen;
};
