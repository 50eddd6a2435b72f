// SuggestedActivitiesUtil: what the card of an activity says, and its colour.
#pragma once

#include "app/curriculum/SuggestedActivityInfo.h"

struct SuggestedActivitiesUtil {
    static std::string GetSuggestedActivityTitle(const SuggestedActivityInfo& activity);
    // With placeholders for the child.
    static std::string GetSuggestedActivityDescription(const SuggestedActivityInfo& activity);
    static Color GetSuggestedActivityCardColor(const SuggestedActivityInfo& activity);
};
