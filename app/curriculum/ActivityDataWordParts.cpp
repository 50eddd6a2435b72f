#include "app/curriculum/ActivityDataWordParts.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataWordParts)

void ActivityDataWordParts::Read(Archive& archive) {
    ActivityData::Read(archive);
    std::string root;
    archive("root", root);
    if (root.empty()) archive.Report("there is no root");
    rootSoundSlider = SliderOf(root);
    textsForChild = ReadWords(archive, "prefixes");
    for (auto& prefix : textsForChild) {
        GraphemeData whole; // "un" is shown all at once
        for (auto& grapheme : SoundButtonData::ParseWithMarkers(prefix)) {
            const std::string letters = whole.letter + grapheme.letter;
            whole = grapheme;
            whole.letter = letters;
        }
        prefixes.push_back(whole);
    }
    textsForChild.push_back(root);
}
