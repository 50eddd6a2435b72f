#include "app/user/SuggestedActivityCompletionService.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/UserManager.h"

Asset<LessonSO> SuggestedActivityCompletionService::GetLessonWithCurrentSuggestedActivities() {
    const auto child = Users().CurrentChild();
    const int last = child ? child->LastCompletedLessonIndex() : -1;
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (last < 0 || sequence->LessonCount() == 0) return nullptr;
    // Onboarding lessons are for grown-ups, so the activities from the lesson before still count.
    const bool isOnboarding = sequence->GetLesson(last).IsOnboarding();
    return sequence->GetLessonSO(isOnboarding ? last - 1 : last);
}

void SuggestedActivityCompletionService::MarkFirst(
    SuggestedActivityType type, const std::function<bool(const SuggestedActivityInfo&)>& fits) {
    const auto lesson = GetLessonWithCurrentSuggestedActivities();
    if (!lesson) return;
    const std::string childId = Users().CurrentChild()->childsId;
    const auto& activities = lesson->suggestedActivitiesInfoList;
    for (int i = 0; i < int(activities.size()); ++i) {
        const bool isMatch = activities[i].suggestedActivityType == type && fits(activities[i]);
        if (!isMatch || PrefsUtil::HasChildCompletedSuggestedActivity(childId, i)) continue;
        PrefsUtil::RecordChildCompletedSuggestedActivity(childId, i);
        return;
    }
}

void SuggestedActivityCompletionService::TryMarkTaskCompleted(int lessonIndex, int taskIndex) {
    MarkFirst(SuggestedActivityType::Task, [&](const SuggestedActivityInfo& activity) {
        return activity.lessonIndex == lessonIndex && activity.taskIndex == taskIndex;
    });
}

// An activity that doesn't name a book accepts any book.
void SuggestedActivityCompletionService::TryMarkBookCompleted(int bookNumber) {
    MarkFirst(SuggestedActivityType::Book, [&](const SuggestedActivityInfo& activity) {
        return !activity.bookDataObjectSO || activity.bookDataObjectSO->id == bookNumber;
    });
}

void SuggestedActivityCompletionService::TryMarkGameCompleted(int minigameId) {
    MarkFirst(SuggestedActivityType::Game, [&](const SuggestedActivityInfo& activity) {
        return activity.minigameDataObjectSO && activity.minigameDataObjectSO->id == minigameId;
    });
}
