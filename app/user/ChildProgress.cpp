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
    child.agreed = {child.Place(), StampedPlace::Guessed}; // the one before is by the older order
    if (!tellGrownup) return true;

    auto& notes = HandOver();
    notes.ShouldShowUpdateDevicesDialog = true;
    if (child.childsId == Users().Grownup().currentChildId) {
        notes.ShouldShowCurriculumUpdateDialog = true;
        notes.MigratedToLessonIndex =
            child.CurrentLessonIndex() == lessonBefore ? -1 : child.CurrentLessonIndex();
    }
    return true;
}

// An assessment may place a child at the very lesson where it is.
static bool IsPlacedHere(const ChildModel& here, const ChildModel& there) {
    return here.placementLessonIndex != there.placementLessonIndex && here.Place() == there.Place() &&
           here.LastLessonCompletedStamp() > there.LastLessonCompletedStamp();
}

bool ChildProgress::Merge(ChildModel& child, std::shared_ptr<ChildModel> here, bool tellGrownup) {
    if (here && !child.HasCurriculumVersion()) child.SetCurriculumVersion(here->CurriculumVersion());
    bool isNews = Migrate(child, tellGrownup);
    const StampedPlace onServer = child.Stamped();
    if (here) {
        Migrate(*here, false); // the child may come from an older order of lessons
        if (onServer == here->told) here->agreed = onServer;
        const bool isHereRight =
            StampedPlace::IsHereRight(here->Stamped(), onServer, here->agreed) || IsPlacedHere(*here, child);
        if (isHereRight) child.TakeProgress(*here);
        // A child who has joined a class may have got a place with an older stamp. Other devices would take
        // that for one from a backup.
        const bool hasStampFallen = onServer.stamp < here->agreed.stamp && onServer.place != here->Place();
        isNews |= isHereRight || hasStampFallen;
        if (here->CurrentLessonIndex() != child.CurrentLessonIndex()) { // which has other activities
            PrefsUtil::ClearChildCompletedSuggestedActivities(child.childsId);
            auto& pending = HandOver().PendingSuggestedActivityIndex;
            if (pending && child.childsId == Users().Grownup().currentChildId) pending = -1;
        }
        child.TakeFromThisDevice(*here);
    }
    child.agreed = onServer;
    // The server's stamp has to grow. One that was restored from a backup gets its earlier stamp again: with
    // a new one, this place would count more than a further one on another device.
    if (isNews && child.LastLessonCompletedStamp() <= onServer.stamp) child.SetLastCompletedLessonToNow();
    return isNews;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount account;
    for (auto& child : children) {
        if (child->IsOfNewerApp()) continue; // whose order of lessons this one doesn't know
        do {
            const StampedPlace told = child->told = child->Stamped();
            Users().SaveUser(); // the app may end before the answer comes
            const auto reply = co_await QvApi::UpdateLessonProgress(child);
            if (!account) co_return;
            if (!reply.Successful()) break;
            child->agreed = told;
        } while (child->Stamped() != child->agreed); // the child has got on meanwhile
    }
    Users().SaveUser();
}
