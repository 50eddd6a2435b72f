#include "app/game_cards/GameLevelInfo.h"

#include "app/curriculum/GameContents.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"

#include <algorithm>

std::vector<GameLevelInfo> GameLevelInfo::BuildFromCurriculum(const UnlockCurriculumSo& curriculum,
                                                              MinigameType game) {
    const std::string childsId = Users().CurrentChild()->childsId;
    std::vector<GameLevelInfo> levels;
    for (auto& [lesson, rewards] : curriculum.Curriculum()) {
        const LessonLock lock = LessonDataManager::I()->GetLock(lesson);
        for (auto& reward : rewards) {
            auto pack = std::dynamic_pointer_cast<WordBuildRewardSO>(reward.Shared());
            if (!pack) continue;
            for (auto& level : pack->levels)
                levels.push_back({.Unlocked = !lock.IsLocked,
                                  .Completed = UnsyncedDataPersistence::IsGameLevelCompleted(
                                      childsId, EnumName(game), int(levels.size())),
                                  .UnlockLesson = lock.IsLocked ? lock.UnlockLessonNumber : 0,
                                  .Level = level});
        }
    }
    return levels;
}

int GameLevelInfo::GetHighestUnlockedIndex(const std::vector<GameLevelInfo>& levels) {
    const auto found = std::ranges::find(levels.rbegin(), levels.rend(), true, &GameLevelInfo::Unlocked);
    return int(levels.rend() - found) - 1;
}

int GameLevelInfo::GetLowestUncompletedIndex(const std::vector<GameLevelInfo>& levels) {
    const auto found =
        std::ranges::find_if(levels, [](auto& level) { return level.Unlocked && !level.Completed; });
    return found == levels.end() ? GetHighestUnlockedIndex(levels) : int(found - levels.begin());
}
