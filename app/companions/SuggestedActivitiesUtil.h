// SuggestedActivitiesUtil: what the card of an activity says, and its colour.
#pragma once

#include "app/curriculum/SuggestedActivityInfo.h"

struct SuggestedActivitiesUtil {
    // The entry's own taskType stands in where nobody knows the type of its task.
    static std::string GetSuggestedActivityTitle(const SuggestedActivityInfo& activity,
                                                 std::optional<TaskType> taskTypeOverride = {});
    static Color GetSuggestedActivityCardColor(const SuggestedActivityInfo& activity,
                                               std::optional<TaskType> taskTypeOverride = {});

    // With placeholders for the child.
    static std::string GetSuggestedActivityDescription(const SuggestedActivityInfo& activity);
    // Below a title of two lines; empty if there is none.
    static std::string GetSuggestedActivityShortDescription(const SuggestedActivityInfo& activity);
};
