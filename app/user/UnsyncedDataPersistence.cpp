#include "app/user/UnsyncedDataPersistence.h"

#include "app/user/ExtraUserData.h"

#include <algorithm>

void UnsyncedDataPersistence::ResetAll() {
    for (const char* key :
         {LastOpenedLessonIndexes, StartLessonDTs, NextLessonDTs, BackgroundMusic, HapticVibration})
        Preferences::Delete(key);
}

bool UnsyncedDataPersistence::IsGameLevelCompleted(const std::string& childId, const std::string& gameId,
                                                   int levelIndex) {
    const auto levels = ExtraUserData::Get(DataKeys::CompletedGameLevels, childId);
    const auto found = levels.find(gameId);
    return found != levels.end() && std::ranges::count(found->second, levelIndex) > 0;
}

void UnsyncedDataPersistence::SetGameLevelCompleted(const std::string& childId, const std::string& gameId,
                                                    int levelIndex) {
    if (IsGameLevelCompleted(childId, gameId, levelIndex)) return;
    auto levels = ExtraUserData::Get(DataKeys::CompletedGameLevels, childId);
    levels[gameId].push_back(levelIndex);
    ExtraUserData::Set(DataKeys::CompletedGameLevels, childId, levels);
}
