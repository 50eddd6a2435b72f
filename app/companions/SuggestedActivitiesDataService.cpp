#include "app/companions/SuggestedActivitiesDataService.h"

#include "app/base/PrefsUtil.h"
#include "app/companions/TaskTypeIconCatalogSo.h"
#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

#include <algorithm>

Asset<LessonSO> SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities() {
    const auto lesson = SuggestedActivityCompletionService::GetLessonWithCurrentSuggestedActivities();
    return lesson ? lesson : LessonDataManager::I()->LessonSequence()->GetLessonSO(0);
}

// Activities that don't need a screen come first.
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
    const std::string childId = Users().CurrentChild()->childsId;
    auto activities = GetActivities(lesson.suggestedActivitiesInfoList);
    for (auto& activity : activities)
        activity.isCompleted = PrefsUtil::HasChildCompletedSuggestedActivity(childId, activity.activityIndex);
    std::ranges::sort(activities, {}, [](const IndexedSuggestedActivity& activity) {
        return std::pair(Rank(activity), activity.activityIndex);
    });
    return activities;
}

std::vector<IndexedSuggestedActivity>
SuggestedActivitiesDataService::GetActivities(const std::vector<SuggestedActivityInfo>& list) {
    std::vector<IndexedSuggestedActivity> activities;
    for (auto& info : list) {
        IndexedSuggestedActivity activity{.activityInfo = info, .activityIndex = int(activities.size())};
        if (info.suggestedActivityType == SuggestedActivityType::Task) {
            activity.derivedTaskType = GetActualTaskType(info.lessonIndex, info.taskIndex);
            activity.taskIconSprite = TaskTypeIconCatalogSo::GetIcon(*activity.derivedTaskType);
        }
        activities.push_back(activity);
    }
    return activities;
}

TaskType SuggestedActivitiesDataService::GetActualTaskType(int lessonIndex, int taskIndex) {
    const std::string path =
        LessonDataManager::I()->LessonSequence()->GetLesson(lessonIndex).GetNewTemplateResourcesPath();
    const auto lesson = LessonData::Load(path);
    const bool hasTask = lesson && taskIndex >= 0 && taskIndex < int(lesson->tasks.size());
    if (hasTask) return lesson->tasks[size_t(taskIndex)]->type;
    Log::Error("[SuggestedActivities] Invalid lesson data or task index {} in '{}'", taskIndex, path);
    return TaskType::NewLetter;
}
