// CardDistributionUtil: which of the five slots in Ruzu's pocket hold a card. Fewer cards stand further
// apart.
#pragma once

#include <vector>

struct CardDistributionUtil {
    static constexpr int MinActivityCount = 3, MaxActivityCount = 5;

    static bool IsValidActivityCount(int activityCount);

    // Slots are counted from 1. With too few or too many activities, all are hidden.
    static const std::vector<int>& GetVisibleSlots(int activityCount);
    static std::vector<int> GetHiddenSlots(int activityCount);
    // For a place among the sorted activities; -1 if there is none.
    static int GetSlotForActivity(int activityIndex, int activityCount);
};
