// WordListSO: a list of words for any purpose.
#pragma once

#include "app/curriculum/GameConfiguration.h"

struct WordListSO : DataAsset {
    std::vector<Asset<WordSO>> Words;

    void Fields(Archive& archive) override { EACH_FIELD(archive, Words); }
};
