#include "app/curriculum/GameContents.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"

#include <algorithm>

DATA_ASSET(PartyTimeRewardSO)
DATA_ASSET(PinataWordListSO)
DATA_ASSET(DozuzAvivuBucketSO)
DATA_ASSET(DozuzAvivuRewardSO)
DATA_ASSET(PrintableGameRewardSO)
DATA_ASSET(SoundAlikesSO)
DATA_ASSET(WordBuildLevelSO)
DATA_ASSET(WordBuildRewardSO)

void PartyTimeRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    EACH_FIELD(archive, beginningPhonemeNames, middlePhonemeNames, endingPhonemeNames);
}

void PrintableGameRewardSO::LogRewardSprites() const {
    for (auto& [icon, picture] : Resources::LoadAll<Picture>(RewardsSpriteSheetResourcesPath))
        if (icon == rewardIconSpriteName) Log::Info("{}", icon);
}

void PinataWordListSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    EACH_FIELD(archive, wordPriorityEntries);
}

bool SoundAlikesSO::AreAlike(std::string_view word, std::string_view other) const {
    return std::ranges::any_of(groups, [&](auto& group) {
        auto words = Split(group, ',');
        return std::ranges::count(words, word) > 0 && std::ranges::count(words, other) > 0;
    });
}

void WordBuildLevelSO::Fields(Archive& archive) {
    std::string gaps;
    archive("slots", gaps);
    for (char letter : gaps) slots.push_back({letter == '_' ? '\0' : letter});
    EACH_FIELD(archive, environment, playableLetters, targetWords, requiredWordCount);
}

void WordBuildRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    EACH_FIELD(archive, levels);
}

void DozuzAvivuBucketSO::Fields(Archive& archive) {
    DataObjectSO::Fields(archive);
    EACH_FIELD(archive, Weight, Content);
}

void DozuzAvivuRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    EACH_FIELD(archive, rewardType, Buckets);
}
