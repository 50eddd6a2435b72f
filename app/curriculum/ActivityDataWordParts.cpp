#include "app/curriculum/ActivityDataWordParts.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataWordParts)

// A prefix is shown all at once: "un" becomes a single grapheme, with the marks of its last letter.
static GraphemeData ParsePrefix(const std::string& prefix) {
    const std::vector<GraphemeData> graphemes = SoundButtonData::ParseWithMarkers(prefix);
    if (graphemes.empty()) return {};
    GraphemeData joined = graphemes.back();
    joined.letter.clear();
    for (auto& grapheme : graphemes) joined.letter += grapheme.letter;
    return joined;
}

void ActivityDataWordParts::Read(Archive& archive) {
    ActivityData::Read(archive);
    std::string root;
    archive("root", root);
    if (root.empty()) archive.Report("there is no root");
    rootSoundSlider = SliderOf(root);
    const std::vector<std::string> prefixTexts = ReadWords(archive, "prefixes");
    for (auto& prefix : prefixTexts) prefixes.push_back(ParsePrefix(prefix));
    textsForChild = prefixTexts;
    textsForChild.push_back(root);
}
