#include "app/user/UnsyncedDataPersistence.h"

#include "app/user/ExtraUserData.h"

#include <algorithm>

void UnsyncedDataPersistence::SetProgressOfAbsent(const ChildModel& child) {
    const auto progress = std::make_shared<ChildModel>();
    progress->userId = child.userId;
    progress->childsId = child.childsId;
    progress->TakeProgress(child);
    progress->TakeFromThisDevice(child);
    Preferences::Set(ProgressOfAbsent + child.childsId, progress);
    Preferences::Save();
}

std::shared_ptr<ChildModel> UnsyncedDataPersistence::GetProgressOfAbsent(const std::string& childsId) {
    return Preferences::Get(ProgressOfAbsent + childsId, std::shared_ptr<ChildModel>());
}

ChildList UnsyncedDataPersistence::GetProgressOfAllAbsent() {
    ChildList all;
    for (auto& key : Preferences::KeysBeginningWith(ProgressOfAbsent))
        if (auto progress = Preferences::Get(key, std::shared_ptr<ChildModel>())) all.push_back(progress);
    return all;
}

void UnsyncedDataPersistence::ForgetAbsent(const std::string& childsId) {
    Preferences::Delete(ProgressOfAbsent + childsId);
}

void UnsyncedDataPersistence::ResetAll() {
    for (const char* key : {LastOpenedLessonIndexes, StartLessonDTs, NextLessonDTs, VavoroVazurPlays,
                            BackgroundMusic, HapticVibration})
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
