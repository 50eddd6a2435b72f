#include "app/user/ChildProgress.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

bool ChildProgress::Migrate(ChildModel& child, bool tellGrownup) {
    if (child.CurriculumVersion() >= SaveDataMigrator::GetLatestVersion()) return false;
    const int lessonBefore = child.CurrentLessonIndex();
    SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);
    child.agreed = {child.Place(), StampedPlace::Guessed}; // the old value used the old lesson order
    if (!tellGrownup) return true;

    auto& notes = TemporaryData();
    notes.ShouldShowUpdateDevicesDialog = true;
    if (child.childsId == Users().Grownup().currentChildId) {
        notes.ShouldShowCurriculumUpdateDialog = true;
        notes.MigratedToLessonIndex =
            child.CurrentLessonIndex() == lessonBefore ? -1 : child.CurrentLessonIndex();
    }
    return true;
}

// An assessment may place a child at its current lesson.
static bool IsPlacedHere(const ChildModel& here, const ChildModel& there) {
    return here.placementLessonIndex != there.placementLessonIndex && here.Place() == there.Place() &&
           here.LastLessonCompletedStamp() > there.LastLessonCompletedStamp();
}

bool ChildProgress::Merge(ChildModel& child, std::shared_ptr<ChildModel> here, bool tellGrownup) {
    if (here && !child.HasCurriculumVersion()) child.SetCurriculumVersion(here->CurriculumVersion());
    bool isNews = Migrate(child, tellGrownup);
    const StampedPlace onServer = child.Stamped();
    if (here) {
        Migrate(*here, false); // this copy may still use an older lesson order
        if (onServer == here->told) here->agreed = onServer;
        const bool hereWins =
            StampedPlace::HereWins(here->Stamped(), onServer, here->agreed) || IsPlacedHere(*here, child);
        if (hereWins) child.TakeProgress(*here);
        // A child who joins a class may get a place with an older stamp. Other devices would mistake it for
        // one restored from a backup.
        const bool hasStampFallen = onServer.stamp < here->agreed.stamp && onServer.place != here->Place();
        isNews |= hereWins || hasStampFallen;
        if (here->CurrentLessonIndex() != child.CurrentLessonIndex()) { // each lesson has its own activities
            PrefsUtil::ClearChildCompletedSuggestedActivities(child.childsId);
            auto& pending = TemporaryData().PendingSuggestedActivityIndex;
            if (pending && child.childsId == Users().Grownup().currentChildId) pending = -1;
        }
        child.TakeFromThisDevice(*here);
    }
    child.agreed = onServer;
    // The server's stamp has to increase. A server restored from a backup gets its old stamp back: with a new
    // one, this place would override a more advanced one from another device.
    if (isNews && child.LastLessonCompletedStamp() <= onServer.stamp) child.SetLastCompletedLessonToNow();
    return isNews;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount account;
    for (auto& child : children) {
        if (child->IsFromNewerApp()) continue; // its lesson order is unknown to this version
        do {
            const StampedPlace told = child->told = child->Stamped();
            Users().SaveUser(); // the app may close before the reply arrives
            const auto reply = co_await QvApi::UpdateLessonProgress(child);
            if (!account) co_return;
            if (!reply.Successful()) break;
            child->agreed = told;
        } while (child->Stamped() != child->agreed); // the child may have moved on in the meantime
    }
    Users().SaveUser();
}
