// GameLevelSelectEvents: choosing a game level.
#pragma once

#include "engine/base/Event.h"

struct GameLevelSelectEvents {
    static inline Event<> ReturnToLevelSelect;
    static inline Event<int> LevelSelected;
    static inline Event<> BackButtonPressed, ButtonTapped, BackgroundTapped;
};
