// ActivityDataTapSoundMultiple: pictures that say their names when tapped.
#pragma once

#include "app/curriculum/ActivityData.h"

struct SpriteAudioClipPair {
    std::string sprite;
    std::string audioClip;
};

struct ActivityDataTapSoundMultiple : ActivityData {
    std::vector<SpriteAudioClipPair> images;
    bool isIntro = false; // a grown-up names the pictures, so they can't be tapped

    ActivityDataTapSoundMultiple() : ActivityData(ActivityType::TapSoundMultiple) {}
    void Read(Archive& archive) override;
};
