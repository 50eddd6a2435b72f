#include "app/game_cards/GameLevelInfo.h"

#include "app/curriculum/GameContents.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"

std::vector<GameLevelInfo> GameLevelInfo::BuildFromCurriculum(const UnlockCurriculumSo& curriculum,
                                                              MinigameType game) {
    const std::string childsId = Users().CurrentChild()->childsId;
    std::vector<GameLevelInfo> levels;
    for (auto& [lesson, rewards] : curriculum.Curriculum()) {
        const LessonLock lock = LessonDataManager::I()->GetLock(lesson);
        for (auto& reward : rewards) {
            // Only WordBuilding's rewards contain levels. For any other game, the list stays empty.
            auto pack = std::dynamic_pointer_cast<WordBuildRewardSO>(reward.Shared());
            if (!pack) continue;
            for (auto& level : pack->levels) {
                const int levelIndex = int(levels.size()); // across all lessons
                levels.push_back({.Unlocked = !lock.IsLocked,
                                  .Completed = UnsyncedDataPersistence::IsGameLevelCompleted(
                                      childsId, EnumName(game), levelIndex),
                                  .UnlockLesson = lock.IsLocked ? lock.UnlockLessonNumber : 0,
                                  .Level = level});
            }
        }
    }
    return levels;
}

int GameLevelInfo::GetHighestUnlockedIndex(const std::vector<GameLevelInfo>& levels) {
    for (int i = int(levels.size()) - 1; i >= 0; --i)
        if (levels[size_t(i)].Unlocked) return i;
    return -1;
}

int GameLevelInfo::GetLowestUncompletedIndex(const std::vector<GameLevelInfo>& levels) {
    for (int i = 0; i < int(levels.size()); ++i) {
        const GameLevelInfo& level = levels[size_t(i)];
        if (level.Unlocked && !level.Completed) return i;
    }
    return GetHighestUnlockedIndex(levels);
}
