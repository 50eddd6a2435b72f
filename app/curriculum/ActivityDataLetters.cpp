#include "app/curriculum/ActivityDataLetters.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataWriting)

void ActivityDataLetters::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, letters);
    letters = WithoutMarks(letters);
    if (letters.empty()) archive.Report("there are no letters");
    for (char letter : letters) textsForChild.emplace_back(1, letter);
    archive("isWord", isWord);
}

std::vector<SoundFileType> ActivityDataLetters::GetRequiredSoundFiles() const {
    return {SoundFileType::SfxCorrect, SoundFileType::SfxDing};
}
