#include "app/user/UserManager.h"

#include "app/base/BuildInfo.h"
#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/curriculum/CurrentLesson.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/AccountFile.h"
#include "app/user/ChildProgress.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/SignedInAccount.h"
#include "app/user/TemporaryDataPersistence.h"

#include <algorithm>

// --- The account ---

static std::optional<int> CurrentLessonIndex() {
    const auto child = Users().CurrentChild();
    return child ? std::optional(child->CurrentLessonIndex()) : std::nullopt;
}

void UserManager::Initialize() {
    CurrentLesson::Index = &CurrentLessonIndex; // for app/curriculum, which can't ask UserManager itself
    auto stored = AccountFile::Load();
    if (!stored) {
        MakeNewAccount();
        return;
    }
    grownup = std::move(*stored);
    if (grownup.children.empty()) return;
    if (IsAppUpdateRequired(grownup.children)) {
        AskForAppUpdate();
        return;
    }
    for (auto& child : grownup.children) {
        const bool hasMigrated = ChildProgress::Migrate(*child, NotifyGrownup::Yes);
        // The server's place may still be in the old lesson order, so the converted one needs a newer stamp.
        if (hasMigrated) child->SetLastCompletedLessonToNow();
    }
    SaveUser();
}

Asset<Picture> UserManager::GetGrownupPinAvatar() const {
    return ChildDataHelpers::GetGrownupPinAvatar(grownup.grownupRelation);
}

bool UserManager::SaveUser() { return AccountFile::I().Save(); }

void UserManager::MakeNewAccount() {
    ReplaceChildren({});
    grownup = GrownupModel::New();
    grownup.cohortId = GenerateCohortId();
}

int UserManager::GenerateCohortId() {
    static constexpr int Highest = GrownupModel::MaximumCohortID;
    if (BuildInfo::IsDevelopmentBuild()) return Random::Range(1, Highest + 1);
    return HelpersAndExtensions::ConvertToConsistentInteger(Device::I().Id(), 1, Highest);
}

bool UserManager::IsAppUpdateRequired(const ChildList& children) {
    return std::ranges::any_of(children, &ChildModel::IsFromNewerApp);
}

void UserManager::AskForAppUpdate() {
    LogUtil::Warning(fmt::format("User data has curriculum version which is higher than the latest supported "
                                 "version {}. User must update app.",
                                 SaveDataMigrator::GetLatestVersion()));
    TemporaryData().ShouldShowAppOutOfDateErrorDialog = true;
}

// --- Children ---

ChildHandle UserManager::GetChildById(const std::string& childsId) const {
    const auto found =
        std::ranges::find(grownup.children, childsId, [](auto& child) { return child->childsId; });
    return found == grownup.children.end() ? ChildHandle() : ChildHandle(*found);
}

ChildHandle UserManager::CurrentChild() const {
    if (const auto current = GetChildById(grownup.currentChildId)) return current;
    return grownup.children.empty() ? ChildHandle() : ChildHandle(grownup.children.front());
}

int UserManager::CurrentChildIndex() const {
    for (int i = 0; i < int(grownup.children.size()); ++i)
        if (grownup.children[size_t(i)]->childsId == grownup.currentChildId) return i;
    return -1;
}

void UserManager::SetCurrentChild(const std::string& childsId) {
    if (grownup.currentChildId == childsId) return;
    grownup.currentChildId = childsId;
    // Activities the previous child started don't count for this one, and neither does permission to open any
    // lesson.
    TemporaryData().PendingSuggestedActivityIndex.reset();
    TemporaryData().LastOpenedBookNumber.reset();
    TemporaryData().LastLaunchedMinigameId.reset();
    TemporaryData().SkipFogOfWar = false;
}

void UserManager::EquipChild(const std::string& childsId) {
    if (!GetChildById(childsId)) return LogUtil::Error("No child with that ID");
    LogUtil::Log("Equipped child " + childsId, LogContext::UserData);
    SetCurrentChild(childsId);
    // The flags for new game content aren't stored by child, so they belong to whoever played before.
    if (LessonDataManager::HasCurrentInstance()) LessonDataManager::I()->ClearAllNewGameContentFlags();
    ChildEquipped();
    SaveUser();
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
    UserUpdated();
    ChildChanged();
}

void UserManager::AddChild(std::shared_ptr<ChildModel> child) {
    child->SetCurriculumVersion(SaveDataMigrator::GetLatestVersion());
    child->lastSeenOnServer = child->PlaceAndStamp();
    std::erase(grownup.children, GetChildById(child->childsId)); // a sync may have added the child already
    grownup.children.push_back(std::move(child));
    UserUpdated();
}

// Returns nullopt if the server wasn't asked: the child can't be deleted, or was only on this device.
Task<std::optional<QvApiResponse<EmptyResponse>>> UserManager::DeleteChild(std::string childsId) {
    const bool mustKeepChild = grownup.children.size() < 2;
    if (mustKeepChild || !GetChildById(childsId)) {
        const char* reason = mustKeepChild ? "Grownup requires one child" : "no child with that ID";
        LogUtil::Error("Cannot delete child " + childsId + ": " + reason);
        co_return std::nullopt;
    }
    std::optional<QvApiResponse<EmptyResponse>> reply;
    if (grownup.IsSignupComplete()) {
        reply = co_await QvApi::ArchiveChild(childsId);
        // DoesNotExist: an earlier request has already deleted the child, but its reply was lost.
        if (reply->ContainsError(ResponseError::DoesNotExist)) reply->status = ResponseStatus::Success;
        if (!reply->Successful()) co_return reply;
    }
    const size_t removedCount = std::erase(grownup.children, GetChildById(childsId));
    if (removedCount == 0) co_return reply; // a sync has already removed the child
    const bool wasCurrent = grownup.currentChildId == childsId;
    // If the current child was deleted, CurrentChild() returns the first of the others.
    if (const auto next = CurrentChild()) SetCurrentChild(next->childsId);
    SaveUser();
    UserUpdated();
    if (wasCurrent) ChildChanged();
    co_return reply;
}

// Returns the current child if no id is given.
static ChildHandle ChildOrCurrent(const std::string& childsId) {
    return childsId.empty() ? Users().CurrentChild() : Users().GetChildById(childsId);
}

bool UserManager::CanChildSkipAhead(const std::string& childsId) const {
    const auto child = ChildOrCurrent(childsId);
    if (!child) return false;
    const bool wasPlaced = child->placementLessonIndex > 0;
    const int lesson = child->CurrentLessonIndex();
    return !wasPlaced && lesson >= 1 && lesson <= 4;
}
bool UserManager::CanChildSkipAheadTopBar(const std::string& childsId) const {
    return CanChildSkipAhead(childsId) && ChildOrCurrent(childsId)->CurrentLessonIndex() <= 3;
}

bool UserManager::IsPlacementAssessmentAvailable(const std::string& childsId) const {
    constexpr int PlacementAssessmentLessonBuffer = 10;
    const auto child = ChildOrCurrent(childsId);
    if (!child) return false;
    const int lessonNumber = LessonDataManager::LessonNumber(child->CurrentLessonIndex());
    const int highestPlacement = LessonDataManager::I()->HighestPlacementLessonNumber();
    return lessonNumber < highestPlacement + PlacementAssessmentLessonBuffer;
}

// --- Progress ---

Task<> UserManager::SetCurrentTaskIndex(int currentTaskIndex) {
    if (currentTaskIndex < 0)
        co_return LogUtil::Error(fmt::format("Task index {} is invalid", currentTaskIndex));
    const auto child = CurrentChild();
    if (!child) co_return;
    // Despite this text, it's the task before this one that is complete.
    LogUtil::Log(fmt::format("Setting task {} complete", currentTaskIndex), LogContext::UserData);
    child->MoveTo({child->CurrentLessonIndex(), currentTaskIndex});
    if (!HasServerAccount())
        co_return LogUtil::Error("Grownup is not sign up complete, cannot save task index.");
    SaveUser();
    co_await SyncUserWithServer();
}

Task<> UserManager::SetLessonComplete(int lessonIndex, std::string childsId) {
    constexpr int BeforeFirstLesson = -1; // "completing" this takes the child back to the first lesson
    const auto sequence = LessonDataManager::I()->LessonSequence();
    const bool isLesson = lessonIndex >= 0 && lessonIndex < sequence->LessonCount();
    const bool isMistake = !isLesson && lessonIndex != BeforeFirstLesson;
    if (isMistake) // go on anyway: MoveTo chooses the nearest place that exists
        LogUtil::Error(fmt::format("Lesson index {} doesn't exist in the map sequence", lessonIndex));
    const auto child = ChildOrCurrent(childsId);
    if (!child) co_return;
    child->MoveTo({lessonIndex + 1, 0});
    if (isLesson && !sequence->GetLesson(lessonIndex).IsOnboarding())
        child->StartTimerForNextLessonUnlock();
    else
        child->ClearTimerForLessonUnlock();
    if (!HasServerAccount()) co_return; // until the sign-up, progress is only kept in memory
    SaveUser();                         // including the time when the next lesson opens
    co_await SyncUserWithServer();
}

Task<> UserManager::PlaceChild(std::string childsId, int lessonNumber) {
    const auto child = GetChildById(childsId);
    if (!child) co_return;
    child->placementLessonIndex = lessonNumber; // despite its name, this field is a number, counted from 1
    const int lessonIndex = lessonNumber - 1;
    const int previousLesson = lessonIndex - 1;
    const auto syncing = SetLessonComplete(previousLesson, childsId); // moves the child at once, then syncs
    child->ClearTimerForLessonUnlock(); // SetLessonComplete may have locked the lesson until midnight
    Preferences::Save();
    co_await syncing;
}

Task<> UserManager::SetUnlockedGrownupGuideTasks(GuideSet taskTypes) {
    if (grownup.UnlockedGrownupGuides == taskTypes) co_return;
    grownup.UnlockedGrownupGuides = taskTypes;
    co_await SendGuides();
}

Task<> UserManager::SetGrownupGuideTasksComplete(GuideSet taskTypes) {
    const size_t previousCount = grownup.CompletedGrownupGuides.size();
    grownup.CompletedGrownupGuides.insert(taskTypes.begin(), taskTypes.end());
    if (grownup.CompletedGrownupGuides.size() == previousCount) co_return;
    co_await SendGuides();
}

static GuideSet AllGuides() {
    GuideSet all;
    for (auto& guide : NamesOf(GrownupGuideTaskType()).All()) all.insert(GrownupGuideTaskType(guide.value));
    return all;
}
Task<> UserManager::SetAllGrownupGuidesUnlocked() { return SetUnlockedGrownupGuideTasks(AllGuides()); }
Task<> UserManager::SetAllGrownupGuidesCompleted() { return SetGrownupGuideTasksComplete(AllGuides()); }

// Saves the guides, then sends them along with the current child's progress. The sync in between fetches any
// newer progress from other devices, so that it isn't overridden.
Task<> UserManager::SendGuides() {
    if (!HasServerAccount() || !CurrentChild()) co_return;
    SaveUser();
    UserUpdated();
    const SignedInAccount accountBefore;
    const ResponseStatus status = co_await SyncUserWithServer();
    if (status != ResponseStatus::Success || !accountBefore.IsStillSignedIn()) co_return;
    // If a teacher has logged in again meanwhile, no pupil has been chosen yet.
    if (const auto child = CurrentChild()) co_await ChildProgress::Send({child});
}
