#include "app/curriculum/ActivityDataSoundSliderOnboardingModeling.h"

ACTIVITY(ActivityDataSoundSliderOnboardingModeling)

void ActivityDataSoundSliderOnboardingModeling::Read(Archive& archive) {
    ActivityDataFakeVideo::Read(archive);
    archive("skipWarning", showSoundSliderSkipWarning);
}
