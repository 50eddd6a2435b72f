// ActivityDataSoundSliderOnboardingModeling: a slide show that shows a grown-up how sound sliders work.
#pragma once

#include "app/curriculum/ActivityDataFakeVideo.h"

struct ActivityDataSoundSliderOnboardingModeling : ActivityDataFakeVideo {
    bool showSoundSliderSkipWarning = false;

    ActivityDataSoundSliderOnboardingModeling()
        : ActivityDataFakeVideo(ActivityType::SoundSliderOnboardingModeling) {}
    void Read(Archive& archive) override;
};
