#include "app/games/phoneme_isolation/PhonemeWords.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/GameContents.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/games/phoneme_isolation/GiftBox.h"
#include "engine/base/Log.h"

namespace {
struct Place {
    const char* path;                                   // folder of the word lists for this position
    std::vector<std::string> PartyTimeRewardSO::*names; // names of the lists that a lesson unlocks
    std::vector<Asset<PhonemeSO>> PhonemeSO::*similar;
};
} // namespace

static const Place& PlaceOf(PhonemePosition position) {
    using Reward = PartyTimeRewardSO;
    static constexpr Place places[] = {
        {Reward::BeginningWordListsResourcesPath, &Reward::beginningPhonemeNames,
         &PhonemeSO::m_SimilarBeginningPhonemes},
        {Reward::MiddleWordListsResourcesPath, &Reward::middlePhonemeNames,
         &PhonemeSO::m_SimilarMiddlePhonemes},
        {Reward::EndingWordListsResourcesPath, &Reward::endingPhonemeNames,
         &PhonemeSO::m_SimilarEndingPhonemes},
    };
    return places[int(position)];
}

PhonemeWords::Lists PhonemeWords::Reached(PhonemePosition position) {
    Lists reached;
    const Place& place = PlaceOf(position);
    bool isFirst = true;
    for (auto& [lesson, reward] :
         LessonDataManager::I()->GetMinigameContent(MinigameType::PartyTime)->All<PartyTimeRewardSO>()) {
        if (!std::exchange(isFirst, false) && LessonDataManager::I()->GetLock(lesson).IsLocked) continue;
        for (auto& name : (*reward).*place.names) {
            auto list = Resources::Load<PhonemeWordListSO>(std::string(place.path) + "/" + name);
            if (!list)
                Log::Error("Failed to load word list for {}", name);
            else if (GiftBox::GetAmountOfStars(list->m_WordList.size()) > 0)
                reached.push_back(list);
        }
    }
    return reached;
}

void PhonemeWords::Begin(PhonemePosition where, Lists all) {
    position = where;
    lists = std::move(all);
    pool.clear();
    spawnedGifts = 0;
    correctGiftDue = Random::Range(3, 5);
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
    const PhonemeSO& asked = *CurrentPhoneme();
    return phoneme.m_Phoneme == asked.m_Phoneme ||
           std::ranges::any_of(asked.*PlaceOf(position).similar,
                               [&](auto& other) { return other->m_Phoneme == phoneme.m_Phoneme; });
}

static Asset<WordSO> GetUniqueWord(PhonemeWords::Words words, const PhonemeWords::Words& onBelt) {
    std::erase_if(words, [&](auto& word) { return std::ranges::count(onBelt, word) > 0; });
    return words.empty() ? nullptr : CollectionExtensions::GetRandomEntry(words);
}

Asset<WordSO> PhonemeWords::NextWord(const Words& onBelt) {
    const bool isCorrect = spawnedGifts >= correctGiftDue || incorrectLists.empty() || spawnCorrectGiftsOnly;
    if (isCorrect) {
        spawnedGifts = 0;
        correctGiftDue = Random::Range(3, 5);
    }
    auto word = GetUniqueWord(
        isCorrect ? correctWords : CollectionExtensions::GetRandomEntry(incorrectLists)->m_WordList, onBelt);
    if (word) ++spawnedGifts;
    return word;
}

void PhonemeWords::RemoveCorrectWord(const WordSO& word) {
    std::erase_if(correctWords, [&](auto& other) { return other.Get() == &word; });
}
