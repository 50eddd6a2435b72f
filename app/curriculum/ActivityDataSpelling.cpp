#include "app/curriculum/ActivityDataSpelling.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

#include <fmt/core.h>

ACTIVITY(ActivityDataSpelling)

void ActivityDataSpelling::Read(Archive& archive) {
    ActivityData::Read(archive);
    std::string word, extra;
    EACH_FIELD(archive, word, extra);
    textsForChild = {word, extra};
    targetWordGraphemes = GraphemeData::ParseGraphemesFromString(word);
    distractorGraphemes = GraphemeData::ParseGraphemesFromString(Replace(extra, " ", ""));

    constexpr size_t maxExtra = 4; // with more, the tiles are too small to tap on a small phone
    if (distractorGraphemes.empty()) archive.Report(fmt::format("'{}' needs an extra letter", word));
    if (distractorGraphemes.size() > maxExtra)
        archive.Report(fmt::format("'{}' has room for {} extra letters", word, maxExtra));

    if (word.empty()) archive.Report("there is no word");
    wordSoundFile = SoundButtonData::SoundOfWord(WithoutMarkup(word));
}

std::vector<SoundFileType> ActivityDataSpelling::GetRequiredSoundFiles() const {
    return PromptSoundsAnd(
        {wordSoundFile, SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect, SoundFileType::SfxDing});
}
