// SuggestedActivitiesDataService: what the current child can do until the next lesson opens, in the order in
// which the sheet shows it and Ruzu has it in her pocket.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"

struct IndexedSuggestedActivity {
    SuggestedActivityInfo activityInfo;
    int activityIndex = 0; // its place in the lesson's own list, by which everybody names it
    bool isCompleted = false;
};

struct SuggestedActivitiesDataService {
    // The lesson that was done last, or the first one.
    static Asset<LessonSO> GetLessonSoWithCurrentSuggestedActivities();
    static std::vector<IndexedSuggestedActivity> GetSortedActivities(const LessonSO& lesson);
};
