#include "app/companions/SuggestedActivitiesUtil.h"

#include "app/companions/TaskTypeIconCatalogSo.h"
#include "app/curriculum/TaskData.h"

using Type = SuggestedActivityType;

std::string SuggestedActivitiesUtil::GetSuggestedActivityTitle(const SuggestedActivityInfo& activity,
                                                               std::optional<TaskType> taskTypeOverride) {
    switch (activity.suggestedActivityType) {
    case Type::Book:
        return activity.bookDataObjectSO ? activity.bookDataObjectSO->title() : "Reread";
    case Type::Printable:
    case Type::Game:
        return activity.minigameDataObjectSO->title;
    case Type::Find:
        return "Do at home";
    case Type::Task:
        return TaskData::GetShortTaskName(taskTypeOverride.value_or(activity.taskType));
    }
    return "";
}

std::string SuggestedActivitiesUtil::GetSuggestedActivityDescription(const SuggestedActivityInfo& activity) {
    if (activity.suggestedActivityType == Type::Printable) {
        const bool isColorByWord = activity.minigameDataObjectSO->minigameType == MinigameType::ColorByWord;
        return isColorByWord ? "Print & play to improve word recognition"
                             : "Print & play to build phonemic awareness";
    }
    if (activity.suggestedActivityType == Type::Book && activity.activityDescription.empty())
        return "Let {childname} pick a book to reread!";
    return activity.activityDescription;
}

std::string
SuggestedActivitiesUtil::GetSuggestedActivityShortDescription(const SuggestedActivityInfo& activity) {
    if (activity.suggestedActivityType == Type::Game) return GetSuggestedActivityDescription(activity);
    return activity.suggestedActivityType == Type::Printable ? "Play to improve word recognition" : "";
}

Color SuggestedActivitiesUtil::GetSuggestedActivityCardColor(const SuggestedActivityInfo& activity,
                                                             std::optional<TaskType> taskTypeOverride) {
    switch (activity.suggestedActivityType) {
    case Type::Book:
        return {207 / 255.f, 170 / 255.f, 128 / 255.f, 1};
    case Type::Printable:
    case Type::Game:
        return activity.minigameDataObjectSO->primaryColor;
    case Type::Find:
        return {0.13f, 0.09f, 0.31f, 1};
    case Type::Task:
        return TaskTypeIconCatalogSo::GetCardColor(taskTypeOverride.value_or(activity.taskType));
    }
    return Color::White();
}
