// ActivityDataComprehensionMatchWord: a picture, and words that might match it.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataComprehensionMatchWord : ActivityData {
    std::string sprite;
    std::vector<std::string> words; // the first one is correct

    ActivityDataComprehensionMatchWord() : ActivityData(ActivityType::ComprehensionMatchWord, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Read(Archive& archive) override;
};
