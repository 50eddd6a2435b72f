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
    Preferences::Save();
}

// Earlier versions have kept all children in one value, which took long to read once a school had played
// here. There is another one if somebody has gone back to such a version.
void UnsyncedDataPersistence::TakeApartEarlierProgress() {
    static constexpr auto OfAll = "Unsynced_ProgressOfAbsent";
    if (!Preferences::Has(OfAll)) return;
    ChildList children;
    for (auto& [childsId, progress] : Preferences::Get<ByChild<std::shared_ptr<ChildModel>>>(OfAll)) {
        progress->childsId = childsId;
        children.push_back(progress);
    }
    Preferences::Delete(OfAll);
    AdoptPlacesOnServer(children);
    for (auto& child : children) {
        const auto known = GetProgressOfAbsent(child->childsId);
        if (!known || child->Path() > known->Path())
            Preferences::Set(ProgressOfAbsent + child->childsId, child);
    }
}

void UnsyncedDataPersistence::AdoptPlacesOnServer(const ChildList& children) {
    static constexpr auto Lessons = "Unsynced_ServerLessonIndexes", Tasks = "Unsynced_ServerTaskIndexes";
    auto lessons = Preferences::Get<ByChild<int>>(Lessons);
    if (lessons.empty()) return;
    const auto tasks = Preferences::Get<ByChild<int>>(Tasks);
    for (auto& child : children) {
        const auto lesson = lessons.extract(child->childsId);
        if (lesson.empty() || lesson.mapped() < 0) continue;
        const auto task = tasks.find(child->childsId);
        const LessonPlace onServer{lesson.mapped(), task == tasks.end() ? 0 : task->second};
        // Otherwise the app was ended after it had written this, and before the child's file.
        const bool isChosen = child->CurrentLessonIndex() == onServer.lesson ||
                              child->placementLessonIndex == child->CurrentLessonIndex() + 1;
        if (isChosen || onServer < child->Place()) child->AdoptPlaceOnServer(onServer);
    }
    Preferences::Set(Lessons, lessons);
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

void UnsyncedDataPersistence::TakeAlong(const std::string& earlierId, const std::string& childsId) {
    for (const char* key :
         {LastOpenedLessonIndexes, StartLessonDTs, NextLessonDTs, LessonsToReward, VavoroVazurPlays}) {
        auto values = Preferences::Get<ByChild<int64_t>>(key);
        auto value = values.extract(earlierId);
        if (value.empty()) continue;
        value.key() = childsId;
        values.insert(std::move(value)); // not in place of what the child has by the new id
        Preferences::Set(key, values);
    }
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
