// MinigameTypeMapping: the keys by which layouts and events name the games.
#pragma once

#include "app/curriculum/LessonRewards.h"

struct MinigameTypeMapping {
    static std::optional<MinigameType> FromViewDataKey(const std::string& key); // in any spelling of capitals
    static std::string ToViewDataKey(MinigameType type);
};
