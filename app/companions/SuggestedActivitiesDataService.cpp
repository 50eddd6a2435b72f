#include "app/companions/SuggestedActivitiesDataService.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/UserManager.h"

#include <algorithm>

Asset<LessonSO> SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities() {
    const auto lesson = SuggestedActivityCompletionService::GetLessonWithCurrentSuggestedActivities();
    return lesson ? lesson : LessonDataManager::I()->LessonSequence()->GetLessonSO(0);
}

// What needs no screen comes first.
static int Rank(const IndexedSuggestedActivity& activity) {
    switch (activity.activityInfo.suggestedActivityType) {
    case SuggestedActivityType::Printable:
    case SuggestedActivityType::Find:
        return 0;
    case SuggestedActivityType::Book:
        return 1;
    case SuggestedActivityType::Task:
        return 2;
    case SuggestedActivityType::Game:
        return 3;
    }
    return 4;
}

std::vector<IndexedSuggestedActivity>
SuggestedActivitiesDataService::GetSortedActivities(const LessonSO& lesson) {
    const std::string childId = UserManager::Instance().CurrentChild()->childsId;
    std::vector<IndexedSuggestedActivity> activities;
    for (auto& info : lesson.suggestedActivitiesInfoList) {
        const int index = int(activities.size());
        activities.push_back({info, index, PrefsUtil::HasChildCompletedSuggestedActivity(childId, index)});
    }
    std::ranges::sort(activities, {}, [](auto& each) { return std::pair(Rank(each), each.activityIndex); });
    return activities;
}
