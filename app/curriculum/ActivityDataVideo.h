// ActivityDataVideo: a film.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataVideo : ActivityData {
    std::string thumbnail;
    float videoSpeedModifier = 1;
    static constexpr bool hasSkipButton = true;

    ActivityDataVideo() : ActivityData(ActivityType::Video, true) { videoNameKey = VideoNameKey::AbcSong; }
    void Read(Archive& archive) override;
};
