#include "app/curriculum/UnlockCurriculumSo.h"

#include "app/curriculum/LessonDataManager.h"
#include "engine/base/Log.h"

#include <algorithm>

DATA_ASSET(UnlockCurriculumSo)

void UnlockCurriculumSo::AddToNewCurriculum(int lessonIndex, Asset<LessonRewardDataObjectSO> reward) {
    curriculum[lessonIndex].push_back(std::move(reward));
}

Asset<LessonRewardDataObjectSO> UnlockCurriculumSo::GetRewardById(int id) const {
    for (auto& [lesson, rewards] : curriculum)
        for (auto& reward : rewards)
            if (reward->id == id) return reward;
    Log::Error("Couldn't find a reward with ID {} in {} Curriculum", id, name);
    return {};
}

int UnlockCurriculumSo::UnlockedRewardCount(int currentLessonIndex) const {
    size_t count = 0;
    for (auto& [lesson, rewards] : curriculum)
        if (lesson < currentLessonIndex) count += rewards.size();
    return int(count);
}

int UnlockCurriculumSo::NextUnlockLessonIndex(int currentLessonIndex) const {
    // The curriculum is in the order of the default sequence. The child's sequence may differ.
    for (auto& [defaultIndex, rewards] : curriculum) {
        const int lessonIndex =
            LessonDataManager::I()->GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(defaultIndex);
        if (lessonIndex < currentLessonIndex) continue;
        const bool isAnnounced =
            std::ranges::any_of(rewards, [](auto& reward) { return !reward->hiddenReward; });
        if (isAnnounced) return defaultIndex;
    }
    return -1;
}
