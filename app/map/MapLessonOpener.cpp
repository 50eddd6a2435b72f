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
         .isGrownupLesson = lesson.IsOnboarding(), // onboarding lessons are for grown-ups
         .lesson = lesson,
         .childsName = Child()->childsName,
         .childsGender = Child()->childsGender,
         .state = state,
         .unreadGrownupGuideTaskTypes = GrownupGuideUtil::GetAllUnreadGrownupTaskTypes()});
}

void MapLessonOpener::LessonRequested(int lessonIndex, bool isPreview) {
    const bool isCompleted = lessonIndex < Child()->CurrentLessonIndex();
    // Whoever has cleared the map's fog has passed the gate, and can open any lesson.
    const bool skipGrownupGate = TemporaryData().SkipFogOfWar || isCompleted;
    Log::Info("[GrownupGate] LessonRequested - lessonIndex: {}, currentLessonIndex: {}, skipFogOfWar: {}, "
              "skipGrownupGate: {}",
              lessonIndex, Child()->CurrentLessonIndex(), TemporaryData().SkipFogOfWar, skipGrownupGate);
    if (skipGrownupGate) return LoadLesson(lessonIndex, isPreview);
    // The cover hides the tabs and bars as long as the gate holds this callback.
    const auto cover = Make<MapCover>();
    auto load =
        WhileAlive(*this, [this, lessonIndex, isPreview, cover] { LoadLesson(lessonIndex, isPreview); });
    GrownupGateSpawner::I().SpawnGrownupGateWithLessonPreview(load, Destination::LessonOpen,
                                                              LessonsMapMiddleware::GetLesson(lessonIndex));
}

// A grown-up has let the child start tomorrow's lesson today, so it no longer waits for midnight.
static void UnlockCurrentLesson() {
    constexpr int64_t day = 24 * 60 * 60; // in seconds
    Child()->SetNextLessonDT(Clock::UnixSeconds() - day);
    Users().SaveUser();
}

void MapLessonOpener::LoadLesson(int lessonIndex, bool isPreview) {
    const Lesson& lesson = LessonsMapMiddleware::GetLesson(lessonIndex);
    TemporaryData().PreviewLessonId = isPreview ? lesson.id : -1; // -1: the lesson isn't a preview
    const bool canBeTimelocked = !isPreview && !Users().IsTeacher() && !lesson.IsOnboarding();
    // The "next lesson" is the next one to be done, which is the current lesson.
    if (canBeTimelocked && LessonsMapMiddleware::IsCurrentLesson(lessonIndex) &&
        Child()->IsNextLessonTimelocked())
        UnlockCurrentLesson();
    LoadingScreenManager::I()->OpenLesson(lessonIndex);
    Start(mapMusicManager->FadeOutMusic(MusicFadeOutDuration));
}

void MapLessonOpener::OpenGrownupGuides(bool showGrownupGate, GrownupGuideAnalyticsLocation location) {
    AnalyticsManager::I().GrownupGuideOpen(location);
    // Grown-ups who come from their panel return to it after reading.
    const bool returnsToPanel = location == GrownupGuideAnalyticsLocation::Grownup;
    // The cover hides the tabs and bars as long as the gate holds this callback.
    const auto cover = Make<MapCover>();
    auto open = [returnsToPanel, cover] {
        if (returnsToPanel) TemporaryData().OpenGrownupPanelOnMapLoad = true;
        LoadingScreenManager::I()->OpenLesson(GrownupGuideUtil::LessonIndex);
    };
    if (!showGrownupGate) return open();
    GrownupGateSpawner::I().SpawnGrownupGate(open, Destination::GrownupGuideOpen,
                                             /*fireCallbackEarly*/ false);
}
