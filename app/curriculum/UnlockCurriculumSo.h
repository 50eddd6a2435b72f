// UnlockCurriculumSo: from a lesson's place in the default sequence to what is unlocked there, 0 the first.
// -1 stands for what is there from the start.
#pragma once

#include "app/curriculum/LessonRewards.h"

#include <map>

class UnlockCurriculumSo : public DataAsset {
public:
    using Rewards = std::vector<Asset<LessonRewardDataObjectSO>>;

    const std::map<int, Rewards>& Curriculum() const { return curriculum; }
    void AddToNewCurriculum(int lessonIndex, Asset<LessonRewardDataObjectSO> reward);
    // All rewards with their keys, in a table that holds one kind.
    template <class T> std::vector<std::pair<int, Asset<T>>> All() const {
        std::vector<std::pair<int, Asset<T>>> all;
        for (auto& [lesson, rewards] : curriculum)
            for (auto& reward : rewards)
                all.emplace_back(lesson, std::static_pointer_cast<T>(reward.Shared()));
        return all;
    }

    Asset<LessonRewardDataObjectSO> GetRewardById(int id) const;
    int UnlockedRewardCount(int currentLessonIndex) const;
    // The next key at which something is unlocked that is announced; -1: none.
    int NextUnlockLessonIndex(int currentLessonIndex) const;

    // The file has an element for each lesson, whose key is its place.
    void Fields(Archive& archive) override { archive(Content, curriculum); }

private:
    std::map<int, Rewards> curriculum;
};
