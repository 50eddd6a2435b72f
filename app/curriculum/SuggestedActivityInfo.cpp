#include "app/curriculum/SuggestedActivityInfo.h"

#include "app/curriculum/ReadType.h"
#include "engine/draw/Picture.h"
#include "engine/scene/ObjectTemplate.h"

DATA_ASSET(SuggestedActivitiesSO)

void SuggestedActivityInfo::Fields(Archive& archive) {
    ReadType(archive, suggestedActivityType);
    archive("text", activityDescription);
    archive("book", bookDataObjectSO);
    archive("game", minigameDataObjectSO);
    EACH_FIELD(archive, lessonIndex, taskIndex, taskType);
    archive("sound", soundFileType);
    archive("picture", picture);
}

void PostLessonSuggestionInfo::Fields(Archive& archive) {
    EACH_FIELD(archive, suggestionText, suggestionTemplate, taskParameter);
}
