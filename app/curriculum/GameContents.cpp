#include "app/curriculum/GameContents.h"

DATA_ASSET(PartyTimeRewardSO)
DATA_ASSET(PinataWordListSO)
DATA_ASSET(DozuzAvivuBucketSO)
DATA_ASSET(DozuzAvivuRewardSO)

void PartyTimeRewardSO::Fields(Archive& archive) {
    GameContentRewardSO::Fields(archive);
    archive("beginningPhonemeNames", beginningPhonemeNames);
    archive("middlePhonemeNames", middlePhonemeNames);
    archive("endingPhonemeNames", endingPhonemeNames);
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
