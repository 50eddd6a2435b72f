// UnlockCurriculumSo: what each lesson unlocks, by its index in the default sequence.
#pragma once

#include "app/curriculum/LessonRewards.h"

#include <map>

class UnlockCurriculumSo : public DataAsset {
public:
    using Rewards = std::vector<Asset<LessonRewardDataObjectSO>>;
    static constexpr int FromTheStart = -1; // used instead of a lesson's index

    const std::map<int, Rewards>& Curriculum() const { return curriculum; }
    // Only called while the table is being built.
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
    // Counts the rewards of all lessons before this one in the default sequence, and those from the start.
    int UnlockedRewardCount(int currentLessonIndex) const;
    // The next lesson with a reward that gets announced, or -1. The result is an index in the default
    // sequence, but currentLessonIndex is one in the current child's sequence.
    int NextUnlockLessonIndex(int currentLessonIndex) const;

    // The file has an element for each lesson, with the lesson's index as its key.
    void Fields(Archive& archive) override { archive(Content, curriculum); }

private:
    std::map<int, Rewards> curriculum;
};
