#include "app/curriculum/ActivityDataWordParts.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataWordParts)

void ActivityDataWordParts::Read(Archive& archive) {
    ActivityData::Read(archive);
    std::string root;
    archive("root", root);
    rootSoundSlider = SliderOf(root);
    for (auto& prefix : ReadWords(archive, "prefixes"))
        for (auto& grapheme : SoundButtonData::ParseWithMarkers(prefix)) prefixes.push_back(grapheme);
}
