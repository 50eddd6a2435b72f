#include "app/curriculum/ActivityDataTapSoundMultiple.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataTapSoundMultiple)

void ActivityDataTapSoundMultiple::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, isIntro);
    for (auto& word : ReadWords(archive, "pictures"))
        images.push_back(
            {"Lessons/Pictures/" + word, SoundButtonData::GetPath(SoundButtonData::SoundOfWord(word))});
    if (images.size() > 4) archive.Report("there is room for 1 to 4 pictures");
}
