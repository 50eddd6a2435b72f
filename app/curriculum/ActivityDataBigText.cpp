#include "app/curriculum/ActivityDataBigText.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

ACTIVITY(ActivityDataGraphemeDisplay)
ACTIVITY(ActivityDataLetterDisplay)

void ActivityDataBigText::Read(Archive& archive) {
    ActivityData::Read(archive);
    textsForChild = ReadWords(archive, "words");
    for (auto& word : textsForChild) words.push_back(SoundButtonData::ParseWithMarkers(word));
}
