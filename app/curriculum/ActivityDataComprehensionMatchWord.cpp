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
    for (auto& word : textsForChild) words.push_back(WithoutMarks(word));
    if (words.size() < 2 || words.size() > 4) archive.Report("a picture needs 2 to 4 words to choose from");
    const auto shown = std::ranges::find(words, sprite.substr(sprite.rfind('/') + 1));
    if (shown != words.end() && shown != words.begin())
        archive.Report(fmt::format("the right word comes first: '{}'", *shown));
}

std::vector<SoundFileType> ActivityDataComprehensionMatchWord::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
