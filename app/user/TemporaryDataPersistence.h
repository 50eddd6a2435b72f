// TemporaryDataPersistence: what one scene leaves for another. Whoever acts on a value clears it; nothing is
// saved, and a logout clears it all.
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
    void ResetCurrentLessonData();

    // --- Links and logins ---
    std::optional<DeeplinkParseResult> PendingDeeplink;
    std::optional<QvApiResponse<GrownupLoginResponse>> DeeplinkFailedGrownupLoginApiResponse;
    std::optional<QvApiResponse<TeacherLoginResponse>> DeeplinkFailedTeacherLoginApiResponse;
    std::string DeeplinkLoginEmail;
    bool DeeplinkSuccessfullyValidatedTeacherEmail = false;
    bool IsDeeplinkLoginForAnalytics = false;
    bool HasLoggedInWithDeeplinkThisSession = false; // outlasts a logout
    bool NeedsPinInTeacherAdmin = false;
    bool WentToFtueFromLogout = false;
    bool NeedsToFinishChildName = false;

    // --- What opens by itself ---
    bool OpenGrownupPanelOnMapLoad = false;
    bool AutoOpenGrownupProfileOnLoad = false;
    bool AutoOpenAddEmailOnLoad = false;
    bool ShouldOpenGamesTabOnLoad = false;

    // --- What is shown once in a run of the app ---
    bool HasShownBouncedEmailWarning = false;
    bool HasShownAddEmailReminder = false;
    bool HasShownAppOutOfDateDialogThisSession = false; // on the older map
    bool HasInitialStartupRevealCompleted = false;

    // --- Saved data of an older or newer app ---
    bool ShouldShowUpdateDevicesDialog = false;
    bool ShouldShowAppOutOfDateErrorDialog = false;
    bool ShouldShowCurriculumUpdateDialog = false;
    // Where the current child's lesson is now, if the order of lessons has moved it.
    int MigratedToLessonIndex = -1;
    bool ShouldSkipRewardsAfterMigration = false;

    // --- Map and lessons ---
    std::pair<ChildHandle, int> LessonToReward; // whose gifts are still closed, and of which lesson
    bool SkipFogOfWar = false;
    int PreviewLessonId = -1; // a locked lesson that is open for a look
    int OpenedLessonNumber = -1;
    ::LessonMode LessonMode = ::LessonMode::Normal;
    std::optional<int> DirectTaskIndex;     // in the lesson's file; opens at once, without the list of tasks
    std::optional<TaskType> DirectTaskType; // of that task
    bool OpenedGrownupGuidesFromGrownupZone = false;

    // --- Placement ---
    bool WentToPlacementAssessmentFromFtue = false;
    bool ReturnedFromPlacementAssessment = false;
    int PlacementAssessmentOriginalLessonIndex = -1;
    int PlacementAssessmentNewLessonIndex = -1;

    // --- Games, books and suggested activities ---
    int SelectedGameLevelIndex = -1;
    std::optional<int> PendingSuggestedActivityIndex; // -1: another device has led the child on to other ones
    // Where a child opens something, as analytics name it:
    // `usual`, unless a suggested activity has led there.
    template <class Location> Location OpenedFrom(Location usual) const {
        return PendingSuggestedActivityIndex ? Location::SuggestedActivities : usual;
    }
    std::optional<int> LastOpenedBookNumber;
    std::optional<int> LastLaunchedMinigameId;
};
inline TemporaryDataPersistence& HandOver() { return TemporaryDataPersistence::Instance(); }
