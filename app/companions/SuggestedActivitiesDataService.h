// SuggestedActivitiesDataService: the current child's activities until the next lesson opens, in the order
// used by the sheet and Ruzu's pocket.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "engine/draw/Picture.h"

struct IndexedSuggestedActivity {
    SuggestedActivityInfo activityInfo;
    int activityIndex = 0; // index in the lesson's list, which identifies the activity
    bool isCompleted = false;
    std::optional<TaskType> derivedTaskType; // the type of task it opens, read from the lesson
    Asset<Picture> taskIconSprite;
};

struct SuggestedActivitiesDataService {
    // The last completed lesson, or else the first lesson.
    static Asset<LessonSO> GetLessonSoWithCurrentSuggestedActivities();
    static std::vector<IndexedSuggestedActivity> GetSortedActivities(const LessonSO& lesson);
    // In the given order, with none completed.
    static std::vector<IndexedSuggestedActivity>
    GetActivities(const std::vector<SuggestedActivityInfo>& list);
    // The type that the lesson's own file gives the task. If there is no such task, returns NewLetter, so
    // that the card isn't blank.
    static TaskType GetActualTaskType(int lessonIndex, int taskIndex);
};
