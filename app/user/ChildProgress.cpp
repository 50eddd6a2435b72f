#include "app/user/ChildProgress.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/SignedInAccount.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

bool ChildProgress::Migrate(ChildModel& child, NotifyGrownup notify) {
    if (child.CurriculumVersion() >= SaveDataMigrator::GetLatestVersion()) return false;
    const int previousLesson = child.CurrentLessonIndex();
    SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);
    // The place last seen on the server belongs to the old lesson order. Until the next sync, assume that the
    // server has the child where this device has her.
    child.lastSeenOnServer = {child.Place(), StampedPlace::Guessed};
    if (notify == NotifyGrownup::No) return true;

    auto& notices = TemporaryData();
    notices.ShouldShowUpdateDevicesDialog = true;
    if (child.childsId == Users().Grownup().currentChildId) {
        constexpr int SameLesson = -1; // the dialog then names no lesson
        const bool hasMoved = child.CurrentLessonIndex() != previousLesson;
        notices.ShouldShowCurriculumUpdateDialog = true;
        notices.MigratedToLessonIndex = hasMoved ? child.CurrentLessonIndex() : SameLesson;
    }
    return true;
}

// Whether only the placement has changed: an assessment may place a child at its current lesson.
static bool HasNewPlacement(const ChildModel& local, const ChildModel& onServer) {
    const bool isLocalNewer = local.LastLessonCompletedStamp() > onServer.LastLessonCompletedStamp();
    return isLocalNewer && local.Place() == onServer.Place() &&
           local.placementLessonIndex != onServer.placementLessonIndex;
}

// Each lesson has its own activities, so after a move to another lesson, none of the new ones are done.
static void ResetSuggestedActivities(const std::string& childsId) {
    PrefsUtil::ClearChildCompletedSuggestedActivities(childsId);
    const bool isCurrentChild = childsId == Users().Grownup().currentChildId;
    auto& pending = TemporaryData().PendingSuggestedActivityIndex;
    if (pending && isCurrentChild) pending = -1; // an activity of the old lesson is still open
}

// A child who joins a class may get a place with an older stamp. Unless that place is sent again with a new
// stamp, other devices would think that the server was restored from a backup.
static bool HasOldStamp(const StampedPlace& onServer, const ChildModel& local) {
    return onServer.stamp < local.lastSeenOnServer.stamp && onServer.place != local.Place();
}

// Decides whether the child is at the local place or at the server's. `received` is the server's copy, and
// gets the result. Returns whether the place has to be sent to the server.
static bool MergePlaces(ChildModel& received, ChildModel& local) {
    const StampedPlace onServer = received.PlaceAndStamp();
    // If the server has the place that was last sent, it has arrived, even if the reply was lost.
    if (onServer == local.lastSent) local.lastSeenOnServer = onServer;
    const bool localWins = StampedPlace::LocalWins(local.PlaceAndStamp(), onServer, local.lastSeenOnServer) ||
                           HasNewPlacement(local, received);
    if (localWins) received.CopyProgress(local);
    const bool changesLesson = received.CurrentLessonIndex() != local.CurrentLessonIndex();
    if (changesLesson) ResetSuggestedActivities(received.childsId);
    return localWins || HasOldStamp(onServer, local);
}

bool ChildProgress::AddLocalProgress(ChildModel& received, std::shared_ptr<ChildModel> local,
                                     NotifyGrownup notify) {
    if (local && !received.HasCurriculumVersion()) received.SetCurriculumVersion(local->CurriculumVersion());
    bool isServerBehind = Migrate(received, notify); // if migrated, the server still has the old lesson order
    const StampedPlace onServer = received.PlaceAndStamp();
    if (local) {
        Migrate(*local, NotifyGrownup::No); // the local copy may still be in an older order
        if (MergePlaces(received, *local)) isServerBehind = true;
        received.CopyLocalData(*local);
    }
    received.lastSeenOnServer = onServer;
    // A place that's sent needs a newer stamp than the server's. If this one already has such a stamp, keep
    // it. With the current time instead, another device where the child is further along would move her back
    // here, rather than notice that the server was restored from a backup.
    const bool hasNewerStamp = received.LastLessonCompletedStamp() > onServer.stamp;
    if (isServerBehind && !hasNewerStamp) received.SetLastCompletedLessonToNow();
    return isServerBehind;
}

Task<> ChildProgress::Send(ChildList children) {
    const SignedInAccount accountBefore;
    for (auto& child : children) {
        if (child->IsFromNewerApp()) continue; // its lesson order is unknown to this version
        // If the child moves on while her place is being sent, send the new one, too.
        do {
            const StampedPlace sent = child->PlaceAndStamp();
            // Store the place before sending it. If the app closes before the reply arrives, it still knows
            // what the server may have received.
            child->lastSent = sent;
            Users().SaveUser();
            const auto reply = co_await QvApi::UpdateLessonProgress(child);
            if (!accountBefore.IsStillSignedIn()) co_return;
            if (!reply.Successful()) break; // the next sync tries again; go on with the next child
            child->lastSeenOnServer = sent;
        } while (child->PlaceAndStamp() != child->lastSeenOnServer);
    }
    Users().SaveUser();
}
