#include "app/curriculum/ActivityDataComprehensionMatchWord.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataComprehensionMatchWord)

void ActivityDataComprehensionMatchWord::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("picture", sprite);
    textsForChild = ReadWords(archive, "words");
    for (auto& word : textsForChild) words.push_back(WithoutMarks(word));
}

std::vector<SoundFileType> ActivityDataComprehensionMatchWord::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
