#include "app/games/phoneme_isolation/PhonemeWords.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/GameContents.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/games/phoneme_isolation/GiftBox.h"
#include "engine/base/Log.h"

static std::string ListFolder(PhonemePosition position) {
    if (position == PhonemePosition::Beginning) return PartyTimeRewardSO::BeginningWordListsResourcesPath;
    if (position == PhonemePosition::Middle) return PartyTimeRewardSO::MiddleWordListsResourcesPath;
    return PartyTimeRewardSO::EndingWordListsResourcesPath;
}

static const std::vector<std::string>& ListNames(const PartyTimeRewardSO& reward, PhonemePosition position) {
    if (position == PhonemePosition::Beginning) return reward.beginningPhonemeNames;
    if (position == PhonemePosition::Middle) return reward.middlePhonemeNames;
    return reward.endingPhonemeNames;
}

static const std::vector<Asset<PhonemeSO>>& SimilarPhonemes(const PhonemeSO& phoneme,
                                                            PhonemePosition position) {
    if (position == PhonemePosition::Beginning) return phoneme.m_SimilarBeginningPhonemes;
    if (position == PhonemePosition::Middle) return phoneme.m_SimilarMiddlePhonemes;
    return phoneme.m_SimilarEndingPhonemes;
}

static PhonemeWords::Lists LoadLists(const PartyTimeRewardSO& reward, PhonemePosition position) {
    PhonemeWords::Lists lists;
    for (auto& name : ListNames(reward, position)) {
        auto list = Resources::Load<PhonemeWordListSO>(ListFolder(position) + "/" + name);
        if (!list) {
            Log::Error("Failed to load word list for {}", name);
            continue;
        }
        if (GiftBox::CanBeFilledWith(list->m_WordList.size())) lists.push_back(list);
    }
    return lists;
}

PhonemeWords::Lists PhonemeWords::UnlockedLists(PhonemePosition position) {
    Lists reached;
    const auto content = LessonDataManager::I()->GetMinigameContent(MinigameType::PartyTime);
    bool isFirst = true; // the first reward is never locked
    for (auto& [lesson, reward] : content->All<PartyTimeRewardSO>()) {
        const bool isLocked = !isFirst && LessonDataManager::I()->GetLock(lesson).IsLocked;
        isFirst = false;
        if (isLocked) continue;
        for (auto& list : LoadLists(*reward, position)) reached.push_back(list);
    }
    return reached;
}

void PhonemeWords::Begin(PhonemePosition newPosition, Lists newLists) {
    position = newPosition;
    lists = std::move(newLists);
    pool.clear();
    BeginGroup();
}

void PhonemeWords::BeginGroup() {
    giftsInGroup = 0;
    groupSize = Random::Range(3, 5); // three or four
}

void PhonemeWords::InitializePhoneme() {
    if (pool.empty()) pool = lists;
    target = CollectionExtensions::PopRandomListEntry(pool);
    correctWords = target->m_WordList;
    incorrectLists = lists;
    std::erase_if(incorrectLists, [&](auto& list) { return SoundsLikeTarget(*list->m_PhonemeData); });
}

// Whether the sound is the target or easily mistaken for it.
bool PhonemeWords::SoundsLikeTarget(const PhonemeSO& phoneme) const {
    const PhonemeSO& targetPhoneme = *CurrentPhoneme();
    if (phoneme.m_Phoneme == targetPhoneme.m_Phoneme) return true;
    return std::ranges::any_of(SimilarPhonemes(targetPhoneme, position),
                               [&](auto& similar) { return similar->m_Phoneme == phoneme.m_Phoneme; });
}

static Asset<WordSO> GetUniqueWord(PhonemeWords::Words words, const PhonemeWords::Words& onBelt) {
    std::erase_if(words, [&](auto& word) { return std::ranges::count(onBelt, word) > 0; });
    return words.empty() ? nullptr : CollectionExtensions::GetRandomEntry(words);
}

Asset<WordSO> PhonemeWords::NextWord(const Words& onBelt) {
    const bool isGroupOver = giftsInGroup >= groupSize;
    const bool isCorrect = isGroupOver || incorrectLists.empty() || spawnCorrectGiftsOnly;
    if (isCorrect) BeginGroup();
    const Words& candidates =
        isCorrect ? correctWords : CollectionExtensions::GetRandomEntry(incorrectLists)->m_WordList;
    // If all right words are on the belt, there's no word this time, and the new group has no right one.
    const auto word = GetUniqueWord(candidates, onBelt);
    if (word) ++giftsInGroup;
    return word;
}

void PhonemeWords::RemoveCorrectWord(const WordSO& word) {
    std::erase_if(correctWords, [&](auto& other) { return other.Get() == &word; });
}
