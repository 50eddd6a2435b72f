// SceneIndex: the scenes of the app, by their numbers.
#pragma once

#include "engine/base/Enum.h"

ENUM(SceneIndex, AppStart, LessonsMap, Lessons, VavoroVazur, DozuzAvivu, PartyTime, FTUE, PlacementAssessment,
     WordPinatas, TeacherAdmin, GrownupZone, WordBuilding, OlderLessons, OlderMap, OlderProfiles, OlderFTUE)

// Where a new family arrives: nobody's account is kept up to date yet.
inline bool IsOnboarding(SceneIndex scene) {
    return scene == SceneIndex::FTUE || scene == SceneIndex::OlderFTUE;
}
