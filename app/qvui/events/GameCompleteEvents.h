// GameCompleteEvents: events of the page at the end of a game.
#pragma once

#include "engine/base/Event.h"

struct GameCompleteEvents {
    static inline Event<int> ShowGameComplete; // the level's number
    static inline Event<> ReplayButtonPressed, ContinueButtonPressed;
    static inline Event<float> InitiatingConfettiParticles; // in seconds
    static inline Event<> InitiatingBadgeParticles;
};
