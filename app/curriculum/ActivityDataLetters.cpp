#include "app/curriculum/ActivityDataLetters.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataWriting)

void ActivityDataLetters::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, letters, isWord);
    letters = WithoutMarkup(letters);
    if (letters.empty()) archive.Report("there are no letters");
    for (char letter : letters) textsForChild.push_back(std::string(1, letter));
}

std::vector<SoundFileType> ActivityDataLetters::GetRequiredSoundFiles() const {
    return {SoundFileType::SfxCorrect, SoundFileType::SfxDing};
}
