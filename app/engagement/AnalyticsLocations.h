// Where something happened, as events tell it.
#pragma once

#include "app/base/VideoNameKey.h"

#include <optional>

ENUM(LessonLocation, Lesson, SuggestedActivities)
ENUM(BookLocation, Library, Lesson, SuggestedActivities)
ENUM(GameLocation, Games, SuggestedActivities)
ENUM(VideoLocation, Lesson, GrownupGuide, Library, FTUE)
struct WatchedFilm {
    VideoNameKey name;
    VideoLocation location;
    bool isUnlocked = true;
    std::optional<LessonLocation> lessonLocation = {}; // if a task of a lesson shows it
};
ENUM(GrownupGuideAnalyticsLocation, Map, Grownup, Preview, WarningDialog)
ENUM(AddEmailEntryPoint, GrownupZoneCard, LessonMapReminder)
// The places to which the gate leads.
ENUM(GrownupGateAnalyticsDestination, LessonOpen, PlacementAssessmentOpen, GrownupPanelOpen, BookUnlock,
     GameUnlock, VideoUnlock, PrintablesWebpageAccess = 8, TeachersWebpageAccess,
     LearnAboutSchoolEditionWebpageAccess, FogOfWarDismiss, GrownupGuideOpen, PrivacyPolicyWebpageAccess,
     PhysicalBooksWebpageAccess)
