// Where something happened, as events tell it.
#pragma once

#include "engine/base/Enum.h"

ENUM(LessonLocation, Lesson, SuggestedActivities)
ENUM(BookLocation, Library, Lesson, SuggestedActivities)
ENUM(GameLocation, Games, SuggestedActivities)
ENUM(VideoLocation, Lesson, GrownupGuide, Library, FTUE)
ENUM(GrownupGuideAnalyticsLocation, Map, Grownup, Preview, WarningDialog)
ENUM(AddEmailEntryPoint, GrownupZoneCard, LessonMapReminder)
// The places to which the gate leads.
ENUM(GrownupGateAnalyticsDestination, LessonOpen, PlacementAssessmentOpen, GrownupPanelOpen, BookUnlock,
     GameUnlock, VideoUnlock, PrintablesWebpageAccess = 8, TeachersWebpageAccess,
     LearnAboutSchoolEditionWebpageAccess, FogOfWarDismiss, GrownupGuideOpen, PrivacyPolicyWebpageAccess,
     PhysicalBooksWebpageAccess)
