#include "app/curriculum/ActivityDataSlider.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataSoundSlider)
ACTIVITY(ActivityDataSoundSliderOnboarding)

void ActivityDataSlider::Read(Archive& archive) {
    ActivityData::Read(archive);
    textsForChild = ReadWords(archive, "sliders");
    for (auto& word : textsForChild) soundSliders.push_back(SliderOf(word));
}
