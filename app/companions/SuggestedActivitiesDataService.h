// SuggestedActivitiesDataService: what the current child can do until the next lesson opens, in the order in
// which the sheet shows it and Ruzu has it in her pocket.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "engine/draw/Picture.h"

struct IndexedSuggestedActivity {
    SuggestedActivityInfo activityInfo;
    int activityIndex = 0; // its place in the lesson's own list, by which everybody names it
    bool isCompleted = false;
    std::optional<TaskType> derivedTaskType; // the type of the task to which it leads, read from the lesson
    Asset<Picture> taskIconSprite;
};

struct SuggestedActivitiesDataService {
    // The lesson that was done last, or the first one.
    static Asset<LessonSO> GetLessonSoWithCurrentSuggestedActivities();
    static std::vector<IndexedSuggestedActivity> GetSortedActivities(const LessonSO& lesson);
    // As they are listed, none of them done.
    static std::vector<IndexedSuggestedActivity>
    GetActivities(const std::vector<SuggestedActivityInfo>& list);
    // NewLetter if there is no such task, so that its card shows something.
    static TaskType GetActualTaskType(int lessonIndex, int taskIndex);
};
