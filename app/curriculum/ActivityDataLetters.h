// ActivityDataLetters: letters to write.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataLetters : ActivityData {
    std::string letters; // to write
    bool isWord = false;

    explicit ActivityDataLetters(ActivityType kind) : ActivityData(kind, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Read(Archive& archive) override;
};

using ActivityDataWriting = ActivityDataOfKind<ActivityType::Writing, ActivityDataLetters>;
