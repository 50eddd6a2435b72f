// TemporaryDataPersistence: data that one scene leaves for another. Whatever uses a value also clears it.
// Nothing is saved, and logging out clears nearly everything.
#pragma once

#include "app/base/DeeplinkParseResult.h"
#include "app/base/TaskType.h"
#include "app/user/ChildModel.h"
#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Singletons.h"

ENUM(LessonMode, Preview, Normal)

struct TemporaryDataPersistence {
    static TemporaryDataPersistence& Instance() { return Single<TemporaryDataPersistence>(); }
    void ResetAll();
    void ResetCurrentLessonData(); // only OpenedLessonNumber and LessonMode

    // --- Links and logins ---
    std::optional<DeeplinkParseResult> PendingDeeplink;
    std::optional<QvApiResponse<GrownupLoginResponse>> DeeplinkFailedGrownupLoginApiResponse;
    std::optional<QvApiResponse<TeacherLoginResponse>> DeeplinkFailedTeacherLoginApiResponse;
    std::string DeeplinkLoginEmail;
    bool DeeplinkSuccessfullyValidatedTeacherEmail = false;
    bool IsDeeplinkLoginForAnalytics = false;
    bool HasLoggedInWithDeeplinkThisSession = false; // survives logging out
    bool NeedsPinInTeacherAdmin = false;
    bool WentToFtueFromLogout = false;
    bool NeedsToFinishChildName = false;

    // --- Opened automatically ---
    bool OpenGrownupPanelOnMapLoad = false;
    bool AutoOpenGrownupProfileOnLoad = false;
    bool AutoOpenAddEmailOnLoad = false;
    bool ShouldOpenGamesTabOnLoad = false;

    // --- Shown once per app run, and again after logging out ---
    bool HasShownBouncedEmailWarning = false;
    bool HasShownAddEmailReminder = false;
    bool HasShownAppOutOfDateDialogThisSession = false; // on the older map
    // Set once the map's gifts and startup dialogs are over, and reset each time the map opens.
    bool HasInitialStartupRevealCompleted = false;

    // --- Data saved by an older or newer app version ---
    bool ShouldShowUpdateDevicesDialog = false;
    bool ShouldShowAppOutOfDateErrorDialog = false;
    bool ShouldShowCurriculumUpdateDialog = false;
    // The new index of the current child's lesson, if the lesson order has changed it; otherwise -1.
    int MigratedToLessonIndex = -1;
    bool ShouldSkipRewardsAfterMigration = false;

    // --- Map and lessons ---
    std::pair<ChildHandle, int> LessonToReward; // the child and the lesson whose gifts are still unopened
    bool SkipFogOfWar = false;                  // a grown-up has cleared the fog over later lessons
    int PreviewLessonId = -1;                   // a locked lesson opened as a preview
    int OpenedLessonNumber = -1;
    ::LessonMode LessonMode = ::LessonMode::Normal;
    // A task that opens directly, without the task list: its index in the lesson's file, and its type.
    std::optional<int> DirectTaskIndex;
    std::optional<TaskType> DirectTaskType;
    bool OpenedGrownupGuidesFromGrownupZone = false;

    // --- Placement ---
    bool WentToPlacementAssessmentFromFtue = false;
    bool ReturnedFromPlacementAssessment = false;
    int PlacementAssessmentOriginalLessonIndex = -1;
    int PlacementAssessmentNewLessonIndex = -1;

    // --- Games, books and suggested activities ---
    int SelectedGameLevelIndex = -1;
    // The suggested activity that the child has opened, or -1 if it belongs to a lesson she has left since: a
    // sync may have moved her.
    std::optional<int> PendingSuggestedActivityIndex;
    // Where the child opened something from, for analytics: `usual`, unless a suggested activity led there.
    template <class Location> Location OpenedFrom(Location usual) const {
        return PendingSuggestedActivityIndex ? Location::SuggestedActivities : usual;
    }
    std::optional<int> LastOpenedBookNumber; // the book's id
    std::optional<int> LastLaunchedMinigameId;
};
inline TemporaryDataPersistence& TemporaryData() { return TemporaryDataPersistence::Instance(); }
