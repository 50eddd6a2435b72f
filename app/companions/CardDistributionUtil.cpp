#include "app/companions/CardDistributionUtil.h"

#include <algorithm>

// Indexed by the number of activities.
static const std::vector<int> SlotMappings[] = {{}, {}, {}, {1, 3, 5}, {2, 3, 4, 5}, {1, 2, 3, 4, 5}};

bool CardDistributionUtil::IsValidActivityCount(int activityCount) {
    return activityCount >= MinActivityCount && activityCount <= MaxActivityCount;
}

const std::vector<int>& CardDistributionUtil::GetVisibleSlots(int activityCount) {
    return SlotMappings[IsValidActivityCount(activityCount) ? activityCount : 0];
}

std::vector<int> CardDistributionUtil::GetHiddenSlots(int activityCount) {
    std::vector<int> hidden;
    for (int slot = 1; slot <= MaxActivityCount; ++slot)
        if (!std::ranges::count(GetVisibleSlots(activityCount), slot)) hidden.push_back(slot);
    return hidden;
}

int CardDistributionUtil::GetSlotForActivity(int activityIndex, int activityCount) {
    const auto& slots = GetVisibleSlots(activityCount);
    const bool hasSlot = activityIndex >= 0 && activityIndex < int(slots.size());
    return hasSlot ? slots[size_t(activityIndex)] : -1;
}
