// SceneIndex: the app's scenes and their numbers.
#pragma once

#include "engine/base/Enum.h"

ENUM(SceneIndex, AppStart, LessonsMap, Lessons, VavoroVazur, DozuzAvivu, PartyTime, FTUE, PlacementAssessment,
     WordPinatas, TeacherAdmin, GrownupZone, WordBuilding, OlderLessons, OlderMap, OlderProfiles, OlderFTUE)

// Whether the scene is for new families, who have no account to sync yet.
inline bool IsOnboarding(SceneIndex scene) {
    return scene == SceneIndex::FTUE || scene == SceneIndex::OlderFTUE;
}
