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
    child.placeOnServer = {}; // by the older order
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
    if (here.CurriculumVersion() != there.CurriculumVersion()) return false;
    const bool isNewer = here.LastLessonCompletedStamp() > there.LastLessonCompletedStamp();
    if (here.Place() == there.Place()) return isNewer; // she may have been placed there
    // The server may have taken what it was sent, although its answer was lost.
    const bool hasArrived = here.stampSent > 0 && there.LastLessonCompletedStamp() == here.stampSent;
    const LessonPlace known = hasArrived ? there.Place() : here.placeOnServer;
    return IsNews(known, here.Place(), here.wasTakenBack, there.Place());
}

// What a child has done and begun was suggested by the lesson before.
static void ForgetSuggestedActivities(const std::string& childId) {
    PrefsUtil::ClearChildCompletedSuggestedActivities(childId);
    if (Child() && Child()->childsId == childId) HandOver().PendingSuggestedActivityIndex.reset();
}

bool ChildProgress::Merge(ChildModel& child, const std::shared_ptr<ChildModel>& here, bool tellGrownup) {
    if (here && !child.HasCurriculumVersion()) child.SetCurriculumVersion(here->CurriculumVersion());
    const bool isOld = Migrate(child, tellGrownup);
    const LessonPlace placeOnServer = child.Place();
    bool isNews = false;
    if (here) {
        Migrate(*here, false); // the child may come from an older order of lessons
        isNews = HasServerMissed(*here, child);
        if (isNews) child.TakeProgress(*here);
        if (here->CurrentLessonIndex() != child.CurrentLessonIndex())
            ForgetSuggestedActivities(child.childsId);
        child.TakeFromThisDevice(*here);
        ExtraUserData::TakeAlong(child.childsId, here->settings);
    }
    child.wasTakenBack &= isNews;
    child.placeOnServer = placeOnServer;
    if (isNews || isOld) child.SetLastCompletedLessonToNow();
    return isNews || isOld;
}

Task<> ChildProgress::Send(ChildList children) {
    const SameAccount account;
    for (auto& child : children) {
        if (child->IsOfNewerApp()) continue;
        const LessonPlace sent = child->Place();
        child->stampSent = child->LastLessonCompletedStamp();
        const auto reply = co_await QvApi::UpdateLessonProgress(child);
        if (reply.Successful()) {
            child->placeOnServer = sent;
            child->wasTakenBack = child->HasGoneBack(); // meanwhile
        }
        if (!account) co_return;
    }
}
