#include "app/curriculum/ActivityDataSlider.h"

#include "app/curriculum/PageFields.h"

#include <fmt/core.h>

#include <cctype>

ACTIVITY(ActivityDataSoundSlider)
ACTIVITY(ActivityDataSoundSliderOnboarding)

static bool StartsWithCapital(const std::string& word) { return std::isupper(WithoutMarkup(word)[0]); }

void ActivityDataSlider::Read(Archive& archive) {
    ActivityData::Read(archive);
    textsForChild = ReadWords(archive, "sliders");
    for (auto& word : textsForChild) soundSliders.push_back(SliderOf(word));
    constexpr size_t maxSliders = 4;
    const bool isSentence = !textsForChild.empty() && StartsWithCapital(textsForChild.front());
    if (textsForChild.size() > maxSliders && !isSentence)
        archive.Report(
            fmt::format("only a sentence, which begins with a capital letter, can have more than {} sliders",
                        maxSliders));
}
