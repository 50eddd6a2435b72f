#include "app/curriculum/ActivityDataSlider.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataSoundSlider)
ACTIVITY(ActivityDataSoundSliderOnboarding)

void ActivityDataSlider::Read(Archive& archive) {
    ActivityData::Read(archive);
    for (auto& word : ReadWords(archive, "sliders")) soundSliders.push_back(SliderOf(word));
}
