#include "app/curriculum/GameContents.h"

#include "engine/base/Log.h"
#include "engine/draw/Picture.h"

DATA_ASSET(PartyTimeRewardSO)
DATA_ASSET(PinataWordListSO)
DATA_ASSET(DozuzAvivuBucketSO)
DATA_ASSET(DozuzAvivuRewardSO)
DATA_ASSET(PrintableGameRewardSO)

void PartyTimeRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    archive("beginningPhonemeNames", beginningPhonemeNames);
    archive("middlePhonemeNames", middlePhonemeNames);
    archive("endingPhonemeNames", endingPhonemeNames);
}

void PrintableGameRewardSO::LogRewardSprites() const {
    for (auto& [icon, picture] : Resources::LoadAll<Picture>(RewardsSpriteSheetResourcesPath))
        if (icon == rewardIconSpriteName) Log::Info("{}", icon);
}

void PinataWordListSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    archive("wordPriorityEntries", wordPriorityEntries);
}

void DozuzAvivuBucketSO::Fields(Archive& archive) {
    DataObjectSO::Fields(archive);
    archive("Weight", Weight);
    archive("Content", Content);
}

void DozuzAvivuRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    archive("rewardType", rewardType);
    archive("Buckets", Buckets);
}
