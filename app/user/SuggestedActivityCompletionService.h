// SuggestedActivityCompletionService: notes what the current child has done of the activities that its last
// lesson suggested. Each call marks one at most, the first that fits and isn't done yet.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"

#include <functional>

struct SuggestedActivityCompletionService {
    static void TryMarkTaskCompleted(int lessonIndex, int taskIndex);
    static void TryMarkBookCompleted(int bookNumber);
    static void TryMarkGameCompleted(int minigameId);

    // None before the first lesson is done.
    static Asset<LessonSO> GetLessonWithCurrentSuggestedActivities();

private:
    static void MarkFirst(SuggestedActivityType type,
                          const std::function<bool(const SuggestedActivityInfo&)>& fits);
};
