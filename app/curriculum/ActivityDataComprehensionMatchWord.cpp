#include "app/curriculum/ActivityDataComprehensionMatchWord.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataComprehensionMatchWord)

void ActivityDataComprehensionMatchWord::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("picture", sprite);
    textsForChild = ReadWords(archive, "words");
    for (auto& word : textsForChild) words.push_back(WithoutMarks(word));
    if (words.size() < 2 || words.size() > 4) archive.Report("a picture needs 2 to 4 words to choose from");
}

std::vector<SoundFileType> ActivityDataComprehensionMatchWord::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
