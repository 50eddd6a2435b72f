// ActivityDataSpelling: a spoken word to spell with the given letters.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/GraphemeData.h"

struct ActivityDataSpelling : ActivityData {
    std::vector<GraphemeData> targetWordGraphemes;
    std::vector<GraphemeData> distractorGraphemes; // extra letters that don't belong to the word
    SoundFileType wordSoundFile = SoundFileType::None;

    ActivityDataSpelling() : ActivityData(ActivityType::Spelling, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Read(Archive& archive) override;
};
