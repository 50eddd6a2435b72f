// SceneIndex: the scenes of the app, by their numbers.
#pragma once

#include "engine/base/Enum.h"

ENUM(SceneIndex, AppStart, LessonsMap, Lessons, VavoroVazur, DozuzAvivu, PartyTime, FTUE, PlacementAssessment,
     WordPinatas, TeacherAdmin, GrownupZone, WordBuilding, OlderLessons, OlderMap, OlderProfiles, OlderFTUE)

// The scenes in which a new family arrives, before there is an account to keep up to date.
inline bool IsOnboarding(SceneIndex scene) {
    return scene == SceneIndex::FTUE || scene == SceneIndex::OlderFTUE;
}
