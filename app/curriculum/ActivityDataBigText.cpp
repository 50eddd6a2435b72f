#include "app/curriculum/ActivityDataBigText.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataGraphemeDisplay)
ACTIVITY(ActivityDataLetterDisplay)

void ActivityDataBigText::Read(Archive& archive) {
    ActivityData::Read(archive);
    for (auto& word : ReadWords(archive, "words")) words.push_back(SoundButtonData::ParseWithMarkers(word));
}
