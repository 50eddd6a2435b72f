#include "app/user/ChildProgress.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

bool ChildProgress::Migrate(ChildModel& child, NotifyGrownup notify) {
    if (child.CurriculumVersion() >= SaveDataMigrator::GetLatestVersion()) return false;
    const int previousLesson = child.CurrentLessonIndex();
    SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);
    child.agreed = {child.Place(), StampedPlace::Guessed}; // the old value used the old lesson order
    if (notify == NotifyGrownup::No) return true;

    auto& notices = TemporaryData();
    notices.ShouldShowUpdateDevicesDialog = true;
    if (child.childsId == Users().Grownup().currentChildId) {
        const bool hasMoved = child.CurrentLessonIndex() != previousLesson;
        notices.ShouldShowCurriculumUpdateDialog = true;
        notices.MigratedToLessonIndex = hasMoved ? child.CurrentLessonIndex() : -1;
    }
    return true;
}

// Whether only the placement has changed: an assessment may place a child at its current lesson.
static bool HasNewPlacement(const ChildModel& local, const ChildModel& onServer) {
    const bool isLocalNewer = local.LastLessonCompletedStamp() > onServer.LastLessonCompletedStamp();
    return isLocalNewer && local.Place() == onServer.Place() &&
           local.placementLessonIndex != onServer.placementLessonIndex;
}

// Each lesson has its own activities.
static void ResetSuggestedActivities(const std::string& childsId) {
    PrefsUtil::ClearChildCompletedSuggestedActivities(childsId);
    const bool isCurrentChild = childsId == Users().Grownup().currentChildId;
    auto& pending = TemporaryData().PendingSuggestedActivityIndex;
    if (pending && isCurrentChild) pending = -1;
}

// Adds the local progress to `child`, the server's copy, which was at `onServer`. Returns whether the server
// has to be told.
static bool MergeLocalProgress(ChildModel& child, const StampedPlace& onServer, ChildModel& local) {
    if (onServer == local.lastSent) local.agreed = onServer; // it arrived, even if the reply was lost
    const bool localWins = StampedPlace::LocalWins(local.PlaceAndStamp(), onServer, local.agreed) ||
                           HasNewPlacement(local, child);
    if (localWins) child.CopyProgress(local);
    // A child who joins a class may get a place with an older stamp. Unless it's sent again with a new one,
    // other devices would mistake it for one restored from a backup.
    const bool hasStampFallen = onServer.stamp < local.agreed.stamp && onServer.place != local.Place();
    if (local.CurrentLessonIndex() != child.CurrentLessonIndex()) ResetSuggestedActivities(child.childsId);
    child.CopyLocalData(local);
    return localWins || hasStampFallen;
}

bool ChildProgress::Merge(ChildModel& child, std::shared_ptr<ChildModel> local, NotifyGrownup notify) {
    if (local && !child.HasCurriculumVersion()) child.SetCurriculumVersion(local->CurriculumVersion());
    bool isServerBehind = Migrate(child, notify); // if migrated, the server still has the old lesson order
    const StampedPlace onServer = child.PlaceAndStamp();
    if (local) {
        Migrate(*local, NotifyGrownup::No); // this copy may still use an older lesson order
        if (MergeLocalProgress(child, onServer, *local)) isServerBehind = true;
    }
    child.agreed = onServer;
    // Whatever is sent to the server needs a newer stamp than the server's. Keep the child's own if it's
    // newer: after the server was restored from a backup, a stamp from today would make this place override a
    // more advanced one from another device.
    const bool hasNewerStamp = child.LastLessonCompletedStamp() > onServer.stamp;
    if (isServerBehind && !hasNewerStamp) child.SetLastCompletedLessonToNow();
    return isServerBehind;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount isSameAccount;
    for (auto& child : children) {
        if (child->IsFromNewerApp()) continue; // its lesson order is unknown to this version
        do {
            const StampedPlace sent = child->PlaceAndStamp();
            child->lastSent = sent;
            Users().SaveUser(); // the app may close before the reply arrives
            const auto reply = co_await QvApi::UpdateLessonProgress(child);
            if (!isSameAccount) co_return;
            if (!reply.Successful()) break;
            child->agreed = sent;
        } while (child->PlaceAndStamp() != child->agreed); // the child may have moved on in the meantime
    }
    Users().SaveUser();
}
