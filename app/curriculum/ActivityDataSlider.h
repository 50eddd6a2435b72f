// ActivityDataSlider: words to sound out while sliding a finger below the letters.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/SoundSliderData.h"

struct ActivityDataSlider : ActivityData {
    std::vector<SoundSliderData> soundSliders;

    using ActivityData::ActivityData;
    void Read(Archive& archive) override;
};

using ActivityDataSoundSlider = ActivityDataOfKind<ActivityType::SoundSlider, ActivityDataSlider>;
using ActivityDataSoundSliderOnboarding =
    ActivityDataOfKind<ActivityType::SoundSliderOnboarding, ActivityDataSlider>;
