#include "app/curriculum/LessonDataManager.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/CurrentLesson.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <set>

COMPONENT(LessonDataManager)

void LessonDataManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, lessonSequence, defaultLessonSequence, startingUnlockedRewardsCurriculum,
               grownupGuideLesson, highestPlacementLessonNumber);
}

void LessonDataManager::Created() {
    Singleton::Created();
    if (!IsCurrentInstance()) return;
    booksCurriculum = BuildTable(LessonRewardType::Book);
    lettersCurriculum = BuildTable(LessonRewardType::Letter);
    charactersCurriculum = BuildTable(LessonRewardType::Character);
    videosCurriculum = BuildTable(LessonRewardType::SoundStory);
    minigamesCurriculum = BuildTable(LessonRewardType::Game);
    grownupGuideCurriculum = BuildTable(LessonRewardType::GrownupGuide);
}

Asset<UnlockCurriculumSo> LessonDataManager::BuildTable(LessonRewardType type) {
    auto table = std::make_shared<UnlockCurriculumSo>();
    auto add = [&](int lesson, const UnlockCurriculumSo::Rewards& rewards) {
        for (auto& reward : rewards)
            if (reward && reward->Type() == type) table->AddToNewCurriculum(lesson, reward);
    };
    if (startingUnlockedRewardsCurriculum)
        for (auto& [lesson, rewards] : startingUnlockedRewardsCurriculum->Curriculum()) add(lesson, rewards);
    auto& lessons = defaultLessonSequence->ModelSos();
    for (size_t i = 0; i < lessons.size(); ++i) add(int(i), lessons[i]->rewardDataObjects);
    return table;
}

Asset<LessonSequenceSO> LessonDataManager::LessonSequence() {
    if (!lessonSequence) lessonSequence = defaultLessonSequence;
    return lessonSequence;
}

int LessonDataManager::GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(
    int defaultLessonSequenceIndex) {
    if (defaultLessonSequenceIndex < 0 || defaultLessonSequenceIndex >= defaultLessonSequence->LessonCount())
        return -1;
    return LessonSequence()->GetIndexOfLesson(defaultLessonSequence->GetLesson(defaultLessonSequenceIndex));
}

LessonLock LessonDataManager::GetLock(int defaultLessonSequenceIndex) {
    const int lessonIndex =
        GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(defaultLessonSequenceIndex);
    return {.IsLocked = lessonIndex >= CurrentLesson::Index().value_or(0),
            .UnlockLessonNumber = LessonNumber(lessonIndex)};
}

std::vector<Asset<UnlockCurriculumSo>> LessonDataManager::GetAllNonGameContentUnlockCurricula() const {
    return {booksCurriculum, lettersCurriculum, charactersCurriculum, videosCurriculum, minigamesCurriculum};
}

std::vector<Asset<UnlockCurriculumSo>> LessonDataManager::GetAllUnlockCurricula() const {
    auto all = GetAllNonGameContentUnlockCurricula();
    for (auto& [lesson, game] : Minigames()) all.push_back(game->GetUnlockCurriculum());
    return all;
}

std::vector<Asset<LessonRewardDataObjectSO>>
LessonDataManager::GetAllUnlocksForLesson(int lessonIndex) const {
    std::vector<Asset<LessonRewardDataObjectSO>> all;
    for (auto& table : GetAllUnlockCurricula())
        if (auto found = table->Curriculum().find(lessonIndex); found != table->Curriculum().end())
            all.insert(all.end(), found->second.begin(), found->second.end());
    return all;
}

LessonDataManager::Games LessonDataManager::Minigames() const {
    return minigamesCurriculum ? minigamesCurriculum->All<MinigameDataObjectSO>() : Games();
}

Asset<MinigameDataObjectSO> LessonDataManager::GetMinigameByName(const std::string& gameName) const {
    for (auto& [lesson, game] : Minigames())
        if (LowerAscii(game->title) == LowerAscii(gameName)) return game;
    return {};
}

Asset<MinigameDataObjectSO>
LessonDataManager::GetMinigameByAnalyticsTitle(const std::string& analyticsTitle) const {
    for (auto& [lesson, game] : Minigames())
        if (LowerAscii(game->analyticsTitle) == LowerAscii(analyticsTitle)) return game;
    return {};
}

Asset<UnlockCurriculumSo> LessonDataManager::GetMinigameContent(MinigameType type) const {
    for (auto& [lesson, game] : Minigames())
        if (game->minigameType == type) return game->GetUnlockCurriculum();
    Log::Error("Failed to get minigame content for type: {}", EnumName(type));
    return {};
}

int LessonDataManager::GetCurrentlyAvailableMinigameCount() {
    constexpr int Minimum = 1;
    const bool hasChild = CurrentLesson::Index().has_value();
    if (!hasChild) return Minimum;
    std::set<MinigameType> countedTypes;
    int unlockedCount = 0;
    for (auto& [lesson, game] : Minigames()) {
        if (game->isPrintable) continue;
        // Minigames() is in lesson order, so the first game of a type is the one that unlocks first.
        const bool isFirstOfItsType = !countedTypes.contains(game->minigameType);
        countedTypes.insert(game->minigameType);
        if (isFirstOfItsType && !GetLock(lesson).IsLocked) ++unlockedCount;
    }
    return std::max(unlockedCount, Minimum);
}

void LessonDataManager::RecordAllGameContentAsNewlyUnlocked(int lessonIndex) {
    for (auto& [lesson, game] : Minigames())
        if (lesson == lessonIndex || game->GetUnlockCurriculum()->Curriculum().contains(lessonIndex))
            PrefsUtil::RecordNewGameContentUnlocked(game->id);
}

void LessonDataManager::ClearAllNewGameContentFlags() {
    for (auto& [lesson, game] : Minigames()) PrefsUtil::RecordNewGameContentViewed(game->id);
}

int LessonDataManager::CountGames(bool printable) const {
    std::set<MinigameType> types;
    for (auto& [lesson, game] : Minigames())
        if (game->isPrintable == printable) types.insert(game->minigameType);
    return int(types.size());
}

int LessonDataManager::GetBookCount() const {
    std::set<int> ids;
    if (booksCurriculum)
        for (auto& [lesson, book] : booksCurriculum->All<BookDataObjectSO>()) ids.insert(book->id);
    return int(ids.size());
}
