// ActivityDataVideo: a film.
#pragma once

#include "app/base/VideoNameKey.h"
#include "app/curriculum/ActivityData.h"

struct ActivityDataVideo : ActivityData {
    VideoNameKey videoNameKey = VideoNameKey::AbcSong;
    std::string thumbnail;
    float videoSpeedModifier = 1;
    static constexpr bool hasSkipButton = true;

    ActivityDataVideo() : ActivityData(ActivityType::Video, true) {}
    void Read(Archive& archive) override;
};
