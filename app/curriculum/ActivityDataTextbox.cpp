#include "app/curriculum/ActivityDataTextbox.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataComprehensionFind)
ACTIVITY(ActivityDataTapSound)

void ActivityDataTextbox::Read(Archive& archive) {
    ActivityData::Read(archive);
    parsedText = TextboxData::ParseSoundButtonsAndGreyText(ReadText(archive, "text"));
    if (parsedText.Lines.empty()) archive.Report("there is no text");
}

std::vector<SoundFileType> ActivityDataTextbox::GetRequiredSoundFiles() const {
    return PromptSoundsAnd(parsedText.GetSoundButtons());
}
