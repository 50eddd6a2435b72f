// MinigameTypeMapping: maps games to the keys that layouts and events use for them.
#pragma once

#include "app/curriculum/LessonRewards.h"

struct MinigameTypeMapping {
    static std::optional<MinigameType> FromViewDataKey(const std::string& key); // ignores case
    static std::string ToViewDataKey(MinigameType type);
};
