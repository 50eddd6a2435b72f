#include "app/curriculum/ActivityDataTapSoundMultiple.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

#include <fmt/core.h>

ACTIVITY(ActivityDataTapSoundMultiple)

void ActivityDataTapSoundMultiple::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, isIntro);
    for (auto& word : ReadWords(archive, "pictures")) {
        SoundFileType spoken = SoundButtonData::FindWord(word);
        if (spoken == SoundFileType::None) archive.Report(fmt::format("'{}' is not spoken", word));
        images.push_back({"Lessons/Pictures/" + word, SoundButtonData::GetPath(spoken)});
    }
    if (images.empty() || images.size() > 4) archive.Report("there is room for 1 to 4 pictures");
}
