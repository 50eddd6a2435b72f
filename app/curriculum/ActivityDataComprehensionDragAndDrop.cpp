#include "app/curriculum/ActivityDataComprehensionDragAndDrop.h"

ACTIVITY(ActivityDataComprehensionDragAndDrop)

void ActivityDataComprehensionDragAndDrop::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("pictures", spritesInCorrectOrder);
}

std::vector<SoundFileType> ActivityDataComprehensionDragAndDrop::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
