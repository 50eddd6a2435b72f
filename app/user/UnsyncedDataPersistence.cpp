#include "app/user/UnsyncedDataPersistence.h"

#include "app/user/ExtraUserData.h"

#include <algorithm>

void UnsyncedDataPersistence::SetProgressOfAbsent(const ChildModel& child) {
    const auto progress = std::make_shared<ChildModel>();
    progress->childsId = child.childsId;
    progress->teacherId = child.teacherId;
    progress->TakeProgress(child);
    progress->TakeFromThisDevice(child);
    progress->settings = ExtraUserData::SharedSettings(child.childsId);
    Preferences::Set(ProgressOfAbsent + child.childsId, progress);
    ForgetAbsent(child.earlierChildsId); // whose progress this child has taken over
    Preferences::Save();
}

// Earlier versions have kept all children in one value, which took long to read once a school had played
// here.
void UnsyncedDataPersistence::TakeApartEarlierProgress() {
    static constexpr auto OfAll = "Unsynced_ProgressOfAbsent";
    if (!Preferences::Has(OfAll)) return;
    for (auto& [childsId, progress] : Preferences::Get<ByChild<std::shared_ptr<ChildModel>>>(OfAll)) {
        if (Preferences::Has(ProgressOfAbsent + childsId)) continue;
        AdoptPlaceOnServer(*progress);
        Preferences::Set(ProgressOfAbsent + childsId, progress);
    }
    Preferences::Delete(OfAll);
}

void UnsyncedDataPersistence::AdoptPlaceOnServer(ChildModel& child) {
    static constexpr auto Lessons = "Unsynced_ServerLessonIndexes", Tasks = "Unsynced_ServerTaskIndexes";
    const int lesson = Get(Lessons, child.childsId, -1);
    if (lesson < 0) return;
    child.placeOnServer = {lesson, Get(Tasks, child.childsId, 0)};
    child.wasTakenBack = child.Place() < child.placeOnServer; // nobody falls back by herself
    Set(Lessons, child.childsId, -1);
}

std::shared_ptr<ChildModel> UnsyncedDataPersistence::GetProgressOfAbsent(const std::string& childsId) {
    TakeApartEarlierProgress();
    return Preferences::Get(ProgressOfAbsent + childsId, std::shared_ptr<ChildModel>());
}

ChildList UnsyncedDataPersistence::GetProgressOfAllAbsent() {
    TakeApartEarlierProgress();
    ChildList all;
    for (auto& key : Preferences::KeysBeginningWith(ProgressOfAbsent))
        if (auto progress = Preferences::Get(key, std::shared_ptr<ChildModel>())) all.push_back(progress);
    return all;
}

void UnsyncedDataPersistence::ForgetAbsent(const std::string& childsId) {
    Preferences::Delete(ProgressOfAbsent + childsId);
}

void UnsyncedDataPersistence::SetTeacherOfAbsent(const std::string& childsId, int teacherId) {
    const auto progress = GetProgressOfAbsent(childsId);
    if (!progress) return;
    progress->teacherId = teacherId;
    Preferences::Set(ProgressOfAbsent + childsId, progress);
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
