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
    std::ranges::sort(activities, {}, [](auto& each) { return std::pair(Rank(each), each.activityIndex); });
    return activities;
}

std::vector<IndexedSuggestedActivity>
SuggestedActivitiesDataService::GetActivities(const std::vector<SuggestedActivityInfo>& list) {
    std::vector<IndexedSuggestedActivity> activities;
    for (auto& info : list) {
        auto& activity = activities.emplace_back(info, int(activities.size()));
        if (info.suggestedActivityType != SuggestedActivityType::Task) continue;
        activity.derivedTaskType = GetActualTaskType(info.lessonIndex, info.taskIndex);
        activity.taskIconSprite = TaskTypeIconCatalogSo::GetIcon(*activity.derivedTaskType);
    }
    return activities;
}

TaskType SuggestedActivitiesDataService::GetActualTaskType(int lessonIndex, int taskIndex) {
    const std::string path =
        LessonDataManager::I()->LessonSequence()->GetLesson(lessonIndex).GetNewTemplateResourcesPath();
    const auto lesson = LessonData::Load(path);
    if (lesson && taskIndex >= 0 && taskIndex < int(lesson->tasks.size()))
        return lesson->tasks[size_t(taskIndex)]->type;
    Log::Error("[SuggestedActivities] Invalid lesson data or task index {} in '{}'", taskIndex, path);
    return TaskType::NewLetter;
}
