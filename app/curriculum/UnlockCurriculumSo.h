// UnlockCurriculumSo: from a lesson's place in the default sequence to what is unlocked there. -1 stands for
// what is there from the start.
#pragma once

#include "app/curriculum/LessonRewards.h"

#include <map>

class UnlockCurriculumSo : public DataAsset {
public:
    using Rewards = std::vector<Asset<LessonRewardDataObjectSO>>;

    const std::map<int, Rewards>& Curriculum() const { return curriculum; }
    void AddToNewCurriculum(int lessonIndex, Asset<LessonRewardDataObjectSO> reward);

    Asset<LessonRewardDataObjectSO> GetRewardById(int id) const;
    int UnlockedRewardCount(int currentLessonIndex) const;
    // The next key at which something is unlocked that is announced; -1: none.
    int NextUnlockLessonIndex(int currentLessonIndex) const;

    // Authored are only those that are there from the start.
    void Fields(Archive& archive) override { archive(Content, curriculum[-1]); }

private:
    std::map<int, Rewards> curriculum;
};
