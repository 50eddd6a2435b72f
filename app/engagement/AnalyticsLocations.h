// Where something happened, as reported in events.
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
    std::optional<LessonLocation> lessonLocation = {}; // set if a lesson's task shows the film
};
ENUM(GrownupGuideAnalyticsLocation, Map, Grownup, Preview, WarningDialog)
ENUM(AddEmailEntryPoint, GrownupZoneCard, LessonMapReminder)
// The places the gate leads to.
ENUM(GrownupGateAnalyticsDestination, LessonOpen, PlacementAssessmentOpen, GrownupPanelOpen, BookUnlock,
     GameUnlock, VideoUnlock, PrintablesWebpageAccess = 8, TeachersWebpageAccess,
     LearnAboutSchoolEditionWebpageAccess, FogOfWarDismiss, GrownupGuideOpen, PrivacyPolicyWebpageAccess,
     PhysicalBooksWebpageAccess)
