#include "app/user/ChildProgress.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"

bool ChildProgress::Migrate(ChildModel& child, bool tellGrownup) {
    if (child.CurriculumVersion() >= SaveDataMigrator::GetLatestVersion()) return false;
    const int lessonBefore = child.CurrentLessonIndex();
    SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);
    child.pathOnServer = {}; // by the older order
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

// Whether the server has missed something of what this device knows.
static bool HasServerMissed(const ChildModel& here, const ChildModel& there) {
    return here.CurriculumVersion() == there.CurriculumVersion() &&
           here.Path() > there.Path().After(here.pathOnServer);
}

// What a child has done and begun was suggested by the lesson before.
static void ForgetSuggestedActivities(const std::string& childId) {
    PrefsUtil::ClearChildCompletedSuggestedActivities(childId);
    if (Child() && Child()->childsId == childId) HandOver().PendingSuggestedActivityIndex.reset();
}

// A pupil may have read here under other ids, too, before the family took the place in the class.
static std::shared_ptr<ChildModel> WithEarlier(const ChildModel& child, std::shared_ptr<ChildModel> here) {
    for (auto& id : child.earlierChildsIds) {
        const auto earlier = UnsyncedDataPersistence::GetProgressOfAbsent(id);
        if (!earlier) continue;
        ExtraUserData::TakeAlong(child.childsId, earlier->settings);
        UnsyncedDataPersistence::ForgetAbsent(id); // or it would count once more
        UnsyncedDataPersistence::TakeAlong(id, child.childsId);
        ChildProgress::Migrate(*earlier, false);
        if (!here) {
            here = earlier;
        } else if (HasServerMissed(*earlier, child) &&
                   (!HasServerMissed(*here, child) || earlier->Path() > here->Path())) {
            here->TakeProgress(*earlier);
            here->pathOnServer = earlier->pathOnServer;
        }
    }
    return here;
}

bool ChildProgress::Merge(ChildModel& child, std::shared_ptr<ChildModel> here, bool tellGrownup) {
    if (here && !child.HasCurriculumVersion()) child.SetCurriculumVersion(here->CurriculumVersion());
    const bool isOld = Migrate(child, tellGrownup);
    const LessonPath pathOnServer = child.Path();
    bool isNews = false;
    here = WithEarlier(child, here);
    if (here) {
        Migrate(*here, false); // the child may come from an older order of lessons
        isNews = HasServerMissed(*here, child);
        if (isNews) child.TakeProgress(*here);
        // The server has begun a new path, since the child has joined a class.
        if (isNews && pathOnServer < here->pathOnServer) child.ShortenPath(here->pathOnServer);
        if (here->CurrentLessonIndex() != child.CurrentLessonIndex())
            ForgetSuggestedActivities(child.childsId);
        child.TakeFromThisDevice(*here);
        ExtraUserData::TakeAlong(child.childsId, here->settings);
    }
    child.pathOnServer = pathOnServer;
    if (isNews || isOld) child.SetLastCompletedLessonToNow();
    return isNews || isOld;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount account;
    for (auto& child : children) {
        if (child->IsOfNewerApp()) continue;
        const LessonPath sent = child->Path();
        const auto reply = co_await QvApi::UpdateLessonProgress(child);
        if (reply.Successful()) child->pathOnServer = sent;
        if (!account) co_return;
    }
}
