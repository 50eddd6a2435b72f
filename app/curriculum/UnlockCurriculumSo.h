// UnlockCurriculumSo: what each lesson unlocks, by its index in the default sequence. -1 stands for what's
// available from the start.
#pragma once

#include "app/curriculum/LessonRewards.h"

#include <map>

class UnlockCurriculumSo : public DataAsset {
public:
    using Rewards = std::vector<Asset<LessonRewardDataObjectSO>>;

    const std::map<int, Rewards>& Curriculum() const { return curriculum; }
    void AddToNewCurriculum(int lessonIndex, Asset<LessonRewardDataObjectSO> reward);
    // All rewards with their keys. Every one of them must be a T.
    template <class T> std::vector<std::pair<int, Asset<T>>> All() const {
        std::vector<std::pair<int, Asset<T>>> all;
        for (auto& [lesson, rewards] : curriculum)
            for (auto& reward : rewards)
                all.emplace_back(lesson, std::static_pointer_cast<T>(reward.Shared()));
        return all;
    }

    Asset<LessonRewardDataObjectSO> GetRewardById(int id) const;
    int UnlockedRewardCount(int currentLessonIndex) const;
    // The next key with a reward that gets announced; -1 if there is none.
    int NextUnlockLessonIndex(int currentLessonIndex) const;

    // The file has an element for each lesson, with the lesson's index as its key.
    void Fields(Archive& archive) override { archive(Content, curriculum); }

private:
    std::map<int, Rewards> curriculum;
};
