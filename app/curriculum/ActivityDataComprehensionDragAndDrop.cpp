#include "app/curriculum/ActivityDataComprehensionDragAndDrop.h"

#include "app/curriculum/PageFields.h"
#include "engine/base/Text.h"

ACTIVITY(ActivityDataComprehensionDragAndDrop)

void ActivityDataComprehensionDragAndDrop::Read(Archive& archive) {
    ActivityData::Read(archive);
    std::string book;
    EACH_FIELD(archive, book);
    if (book.empty()) archive.Report("there is no book");
    for (auto& picture : ReadWords(archive, "pictures"))
        spritesInCorrectOrder.push_back(Replace(book, "Books/", "Books/Illustrations/") + "/" + picture);
}

std::vector<SoundFileType> ActivityDataComprehensionDragAndDrop::GetRequiredSoundFiles() const {
    return PromptSoundsAnd({SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect});
}
