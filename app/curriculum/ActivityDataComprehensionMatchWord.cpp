#include "app/curriculum/ActivityDataComprehensionMatchWord.h"

#include "app/curriculum/PageFields.h"

#include <fmt/core.h>

#include <algorithm>

ACTIVITY(ActivityDataComprehensionMatchWord)

void ActivityDataComprehensionMatchWord::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("picture", sprite);
    if (sprite.empty()) archive.Report("there is no picture");
    textsForChild = ReadWords(archive, "words");
    for (auto& word : textsForChild) words.push_back(WithoutMarkup(word));
    if (words.size() < 2 || words.size() > 4) archive.Report("a picture needs 2 to 4 words to choose from");
    // The first word has to be the right one. A picture's file is named after what it shows, so a match
    // further back is a mistake.
    const std::string shownWord = sprite.substr(sprite.rfind('/') + 1);
    const auto found = std::ranges::find(words, shownWord);
    if (found != words.end() && found != words.begin())
        archive.Report(fmt::format("the right word comes first: '{}'", shownWord));
}

std::vector<SoundFileType> ActivityDataComprehensionMatchWord::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
