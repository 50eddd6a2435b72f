// ActivityDataTextbox: text with sounds that can be tapped.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/TextboxData.h"

struct ActivityDataTextbox : ActivityData {
    using ActivityData::ActivityData;
    const TextboxData& ParsedText() const { return parsedText; }
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Read(Archive& archive) override;

private:
    TextboxData parsedText;
};

using ActivityDataComprehensionFind =
    ActivityDataOfKind<ActivityType::ComprehensionFind, ActivityDataTextbox>;
using ActivityDataTapSound = ActivityDataOfKind<ActivityType::TapSound, ActivityDataTextbox>;
