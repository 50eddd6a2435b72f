#include "app/map/MapLessonOpener.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map/LessonsMapMiddleware.h"
#include "app/map/MapMusicManager.h"
#include "app/map_pages/LessonPreviewData.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/WhileAlive.h"

COMPONENT(MapLessonOpener)

using Destination = GrownupGateAnalyticsDestination;

void MapLessonOpener::Fields(Archive& archive) { EACH_FIELD(archive, mapMusicManager); }

void MapLessonOpener::Started() {
    LessonsMapEvents::StoneClicked.Add(
        *this, [this](int index, StoneState state, int number, const std::string& availability) {
            OnStoneClicked(index, state, number, availability);
        });
    LessonPreviewEvents::LessonRequested.Add(
        *this, [this](int lessonIndex, bool isPreview) { LessonRequested(lessonIndex, isPreview); });
    LessonMapEvents::ClickedGrownupGuideButton.Add(
        *this, [](bool showGrownupGate, GrownupGuideAnalyticsLocation location) {
            OpenGrownupGuides(showGrownupGate, location);
        });
}

void MapLessonOpener::OnStoneClicked(int placementIndex, StoneState state, int humanReadableIndex,
                                     const std::string& availability) {
    AnalyticsManager::I().LessonOpen(placementIndex, availability);
    const Lesson& lesson = LessonsMapMiddleware::GetLesson(placementIndex);
    LessonPreviewEvents::OpenLessonPreview(
        {.lessonIndex = placementIndex,
         .humanReadableIndex = humanReadableIndex,
         .isGrownupLesson = lesson.IsOnboarding(),
         .lesson = lesson,
         .childsName = Child()->childsName,
         .childsGender = Child()->childsGender,
         .state = state,
         .unreadGrownupGuideTaskTypes = GrownupGuideUtil::GetAllUnreadGrownupTaskTypes()});
}

void MapLessonOpener::LessonRequested(int lessonIndex, bool isPreview) {
    const bool skipGrownupGate = TemporaryData().SkipFogOfWar || lessonIndex < Child()->CurrentLessonIndex();
    Log::Info("[GrownupGate] LessonRequested - lessonIndex: {}, currentLessonIndex: {}, skipFogOfWar: {}, "
              "skipGrownupGate: {}",
              lessonIndex, Child()->CurrentLessonIndex(), TemporaryData().SkipFogOfWar, skipGrownupGate);
    if (skipGrownupGate) return LoadLesson(lessonIndex, isPreview);
    // The gate holds this callback while it's open, and with it the cover.
    auto load = WhileAlive(*this, [this, lessonIndex, isPreview, cover = Make<MapCover>()] {
        LoadLesson(lessonIndex, isPreview);
    });
    GrownupGateSpawner::I().SpawnGrownupGateWithLessonPreview(load, Destination::LessonOpen,
                                                              LessonsMapMiddleware::GetLesson(lessonIndex));
}

// A grown-up has let the child start tomorrow's lesson today, so it no longer waits for midnight.
static void UnlockNextLesson() {
    constexpr int64_t day = 24 * 60 * 60; // in seconds
    Child()->SetNextLessonDT(Clock::UnixSeconds() - day);
    Users().SaveUser();
}

void MapLessonOpener::LoadLesson(int lessonIndex, bool isPreview) {
    const Lesson& lesson = LessonsMapMiddleware::GetLesson(lessonIndex);
    TemporaryData().PreviewLessonId = isPreview ? lesson.id : -1;
    const bool canBeTimelocked = !isPreview && !Users().IsTeacher() && !lesson.IsOnboarding();
    if (canBeTimelocked && LessonsMapMiddleware::IsCurrentLesson(lessonIndex) &&
        Child()->IsNextLessonTimelocked())
        UnlockNextLesson();
    LoadingScreenManager::I()->OpenLesson(lessonIndex);
    Start(mapMusicManager->FadeOutMusic(MusicFadeOutDuration));
}

void MapLessonOpener::OpenGrownupGuides(bool showGrownupGate, GrownupGuideAnalyticsLocation location) {
    AnalyticsManager::I().GrownupGuideOpen(location);
    auto open = [location, cover = Make<MapCover>()] { // covers the map until the guides open
        if (location == GrownupGuideAnalyticsLocation::Grownup)
            TemporaryData().OpenGrownupPanelOnMapLoad = true;
        LoadingScreenManager::I()->OpenLesson(GrownupGuideUtil::LessonIndex);
    };
    if (!showGrownupGate) return open();
    GrownupGateSpawner::I().SpawnGrownupGate(open, Destination::GrownupGuideOpen,
                                             /*fireCallbackEarly*/ false);
}
