#include "app/user/ChildProgress.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"

using Unsynced = UnsyncedDataPersistence;

bool ChildProgress::Migrate(ChildModel& child, bool tellGrownup) {
    if (child.CurriculumVersion() >= SaveDataMigrator::GetLatestVersion()) return false;
    const int lessonBefore = child.CurrentLessonIndex();
    SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);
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

// Whether this device knows better than the server how far a child is. The server never falls back by itself:
// if it is behind where it was, somebody has reset the child or placed it anew, and only later progress
// counts.
static bool IsAhead(const ChildModel& here, const ChildModel& there) {
    if (here.CurriculumVersion() != there.CurriculumVersion()) return false;
    const bool isNewer = here.LastLessonCompletedStamp() > there.LastLessonCompletedStamp();
    const bool wasTakenBack = there.CurrentLessonIndex() < Unsynced::GetServerLessonIndex(here.childsId);
    const bool isPlacedAnew = here.placementLessonIndex > 0 &&
                              here.placementLessonIndex != there.placementLessonIndex &&
                              here.CurrentLessonIndex() == here.placementLessonIndex - 1;
    if (here.CurrentLessonIndex() < there.CurrentLessonIndex()) return isNewer && isPlacedAnew;
    if (here.CurrentLessonIndex() > there.CurrentLessonIndex()) return isNewer || !wasTakenBack;
    if (here.CurrentTaskIndex() == there.CurrentTaskIndex() || Unsynced::HasGoneBack(here) ||
        Unsynced::HasGoneBack(there))
        return isNewer;
    return here.CurrentTaskIndex() > there.CurrentTaskIndex();
}

// What a child has done and begun was suggested by the lesson before.
static void ForgetSuggestedActivities(const std::string& childId) {
    PrefsUtil::ClearChildCompletedSuggestedActivities(childId);
    if (Child() && Child()->childsId == childId) HandOver().PendingSuggestedActivityIndex.reset();
}

bool ChildProgress::Merge(ChildModel& child, const std::shared_ptr<ChildModel>& here, bool tellGrownup) {
    if (here && !child.HasCurriculumVersion()) child.SetCurriculumVersion(here->CurriculumVersion());
    const bool isOld = Migrate(child, tellGrownup);
    if (here) Migrate(*here, false); // the child may come from an older order of lessons
    const bool isBehind = here && IsAhead(*here, child);
    Unsynced::SetServerPlace(child.childsId, child.CurrentLessonIndex(), child.CurrentTaskIndex());
    if (isBehind) child.TakeProgress(*here);
    if (here && here->CurrentLessonIndex() != child.CurrentLessonIndex())
        ForgetSuggestedActivities(child.childsId);
    if (here) child.TakeFromThisDevice(*here);
    if (isBehind || isOld) child.SetLastCompletedLessonToNow();
    return isBehind || isOld;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount account;
    for (auto& child : children) {
        if (child->IsOfNewerApp()) continue;
        if (!account) co_return;
        const int lesson = child->CurrentLessonIndex(), task = child->CurrentTaskIndex();
        const auto reply = co_await QvApi::UpdateLessonProgress(child);
        if (reply.Successful()) Unsynced::SetServerPlace(child->childsId, lesson, task);
    }
}
