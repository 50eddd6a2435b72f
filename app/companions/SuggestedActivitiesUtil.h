// SuggestedActivitiesUtil: the text and color of an activity's card.
#pragma once

#include "app/curriculum/SuggestedActivityInfo.h"

struct SuggestedActivitiesUtil {
    // Without an override, uses the activity's own taskType.
    static std::string GetSuggestedActivityTitle(const SuggestedActivityInfo& activity,
                                                 std::optional<TaskType> taskTypeOverride = {});
    static Color GetSuggestedActivityCardColor(const SuggestedActivityInfo& activity,
                                               std::optional<TaskType> taskTypeOverride = {});

    // Returns a text with placeholders for the child.
    static std::string GetSuggestedActivityDescription(const SuggestedActivityInfo& activity);
    // Returns the text for a card whose title takes two lines, if any.
    static std::string GetSuggestedActivityShortDescription(const SuggestedActivityInfo& activity);
};
