// WordBuildingEvents: events of the word-building game.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct WordBuildingEvents {
    static inline Event<std::string> WordCompleted, FoundWordTapped, DuplicateWordFound;
    static inline Event<> LevelStarted, LevelCompleted, BackButtonPressed;
    static inline Event<bool> SetBackButtonVisible;
};
