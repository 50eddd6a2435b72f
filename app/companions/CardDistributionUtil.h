// CardDistributionUtil: which of the five slots in Ruzu's pocket hold a card. Fewer cards are spaced further
// apart.
#pragma once

#include <vector>

struct CardDistributionUtil {
    static constexpr int MinActivityCount = 3, MaxActivityCount = 5;

    static bool IsValidActivityCount(int activityCount);

    // Slots are numbered from 1. With too few or too many activities, all are hidden.
    static const std::vector<int>& GetVisibleSlots(int activityCount);
    static std::vector<int> GetHiddenSlots(int activityCount);
    // Takes an index in the sorted activities; returns -1 if there is no slot.
    static int GetSlotForActivity(int activityIndex, int activityCount);
};
