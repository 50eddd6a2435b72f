// SuggestedActivityCompletionService: checks off the activities suggested after the current child's last
// lesson. Each call checks off at most one: the first match that isn't done yet.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"

#include <functional>

struct SuggestedActivityCompletionService {
    static void TryMarkTaskCompleted(int lessonIndex, int taskIndex);
    static void TryMarkBookCompleted(int bookNumber); // the book's id
    static void TryMarkGameCompleted(int minigameId);

    // Null until the first lesson is done.
    static Asset<LessonSO> GetLessonWithCurrentSuggestedActivities();

private:
    static void MarkFirst(SuggestedActivityType type,
                          const std::function<bool(const SuggestedActivityInfo&)>& fits);
};
