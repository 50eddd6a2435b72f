// SceneIndex: the scenes of the app, by their numbers.
#pragma once

#include "engine/base/Enum.h"

ENUM(SceneIndex, AppStart, LessonsMap, Lessons, VavoroVazur, DozuzAvivu, PartyTime, FTUE, PlacementAssessment,
     WordPinatas, TeacherAdmin, GrownupZone, WordBuilding)
