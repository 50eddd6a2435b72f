// The part of UserManager that talks to the member server.
#include "app/base/BuildInfo.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/user/ChildProgress.h"
#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/store/Secrets.h"

#include <algorithm>

// --- Sync ---

// The local data that a sync replaces. If it has changed since the request, the reply is out of date.
static std::string ReplacedBySync(const GrownupModel& grownup) {
    std::string text = grownup.emailAddr;
    for (auto& child : grownup.children)
        text += fmt::format("\n{}\n{}\n{}\n{}\n{}\n{} {}", child->childsId, child->childsName,
                            child->childsGender, child->avatarNumber, child->childsClassCode,
                            child->agreed.place.lesson, child->agreed.place.task);
    return text;
}

Task<ResponseStatus> UserManager::SyncUserWithServer() {
    if (!HasServerAccount()) {
        LogUtil::Error(fmt::format("Invalid credentials: grownupId={}, teacherId={}", grownup.GrownupId(),
                                   grownup.teacherId));
        co_return ResponseStatus::Error;
    }
    if (Device::I().Network() == NetworkKind::None) {
        LogUtil::Warning("No internet connection, cannot sync user with server.");
        co_return ResponseStatus::ConnectionError;
    }
    const SameAccount isSameAccount;
    const std::string dataBefore = ReplacedBySync(grownup);
    const auto response = co_await RequestSync();
    if (!isSameAccount) {
        if (grownup.GrownupId() < 0)
            BuildInfo::ReportError("SyncUserWithServer completed but the user is logged out",
                                   EnumName(response.status));
        co_return ResponseStatus::Unknown;
    }
    if (response.HasErrors()) {
        HandleRefusedSync(response);
        co_return response.status;
    }
    if (!response.Successful() || !response.data) {
        LogUtil::Log("TrySyncGrownup error: " + EnumName(response.status));
        if (response.Successful()) co_return ResponseStatus::Unknown; // there's no data
        co_return response.status;
    }
    if (ReplacedBySync(grownup) != dataBefore) co_return ResponseStatus::Unknown; // the reply is out of date

    const ChildList unsentChildren = UpdateUser(*response.data);
    co_await ChildProgress::Send(unsentChildren);
    if (isSameAccount) co_await ExtraUserData::ReconcileAsync(*response.data);
    if (IsAppUpdateRequired(response.data->children)) co_return ResponseStatus::Unknown;
    co_return ResponseStatus::Success;
}

Task<QvApiResponse<GrownupLoginResponse>> UserManager::LogInByHash(std::string loginHash) {
    auto response = co_await QvApi::GrownupLoginByHash(loginHash);
    // Keep the hash that just worked unless the reply has a new one.
    if (response.data && response.data->loginHash.empty()) response.data->loginHash = loginHash;
    co_return response;
}

// The server identifies a family by its device. If that's refused, this logs in again with the login hash.
Task<QvApiResponse<OpenAppSyncResponse>> UserManager::RequestSync() {
    auto response = co_await QvApi::OpenAppSync();
    if (!response.IsLoginRefused() || IsTeacher() || grownup.loginHash.empty()) co_return response;
    const SameAccount isSameAccount;
    const auto login = co_await LogInByHash(grownup.loginHash);
    if (!isSameAccount || login.IsLoginInvalid()) co_return response;
    if (!login.data) { // the stored login may still be valid, so don't report it as refused
        QvApiOutcome& statusAndErrors = response;
        statusAndErrors = login;
        co_return response;
    }
    grownup.loginHash = login.data->loginHash;
    Secrets::WriteCredential(grownup.loginHash).Forget();
    SaveUser();
    co_return co_await QvApi::OpenAppSync();
}

void UserManager::HandleRefusedSync(const QvApiOutcome& response) {
    LogUtil::Log("TrySyncGrownup error(s): " + response.ListAllErrorTypes());
    for (auto& error : response.errors)
        LogUtil::Log("Error: " + EnumName(error.type) + " - " + error.message);
    if (response.IsPinRefused()) { // changed on the web: the server will check the next one entered
        grownup.pin.clear();
        SaveUser();
    }
    if (!response.IsLoginRefused()) return;
    // Without an email address, the stored login is the family's only way back, and the server may be wrong.
    const bool staysLoggedIn = grownup.IsDeviceAccount();
    if (!staysLoggedIn) LogUtil::Log("AppSync: Grownup credentials are invalid, logging out");
    BuildInfo::ReportError(staysLoggedIn ? "OpenAppSync returned invalidGrownupCredentials, keeping the login"
                                         : "OpenAppSync returned invalidGrownupCredentials, forcing logout",
                           "",
                           {{"auth",
                             {{"grownup_id", std::to_string(grownup.GrownupId())},
                              {"device_id", Device::I().Alias()},
                              {"is_teacher", IsTeacher() ? "true" : "false"},
                              {"errors", response.ListAllErrorTypes()}}}});
    if (!staysLoggedIn) Logout();
}

ChildList UserManager::UpdateUser(const OpenAppSyncResponse& response) {
    const std::string email = response.email.value_or("");
    const bool isNewEmail = LowerAscii(email) != LowerAscii(grownup.emailAddr);
    // An account without a login hash is known by its address, which is therefore never cleared.
    const bool mustKeepEmail = email.empty() && grownup.loginHash.empty();
    if (isNewEmail && !mustKeepEmail) grownup.emailAddr = email;
    if (!response.emailStatus.empty()) grownup.emailStatus = response.emailStatus;
    grownup.SetCompletedGrownupGuidesMask(grownup.CompletedGrownupGuidesMask() |
                                          response.completedGrownupGuides);
    ChildList unsentChildren;
    if (response.children.empty()) {
        LogUtil::Log("No children found on server.");
    } else if (IsAppUpdateRequired(response.children)) {
        AskForAppUpdate();
    } else {
        unsentChildren = MergeChildren(response.children, NotifyGrownup::No);
        const bool isChoosing = IsTeacher() && grownup.currentChildId.empty(); // choosing who plays next
        if (!isChoosing && !GetChildById(grownup.currentChildId))
            SetCurrentChild(grownup.children.front()->childsId);
    }
    SaveUser();
    UserUpdated();
    return unsentChildren;
}

// --- Adding and removing children ---

// The progress of children who are no longer on this device, since the server may not have all of it.
static const GrownupKey<std::map<std::string, std::shared_ptr<ChildModel>>> ChildrenWhoLeft{
    "ChildrenWhoLeft"};

ChildList UserManager::MergeChildren(const ChildList& remote, NotifyGrownup notify) {
    auto childrenWhoLeft = ExtraUserData::Get(ChildrenWhoLeft);
    ChildList merged, unsentChildren;
    for (auto& child : remote) {
        const std::shared_ptr<ChildModel> existing = GetChildById(child->childsId);
        // Null if this device has never had the child.
        const std::shared_ptr<ChildModel> local = existing ? existing : childrenWhoLeft[child->childsId];
        const bool isServerBehind = ChildProgress::Merge(*child, local, notify);
        if (existing) {
            if (!child->HasOwnName()) child->childsName = existing->childsName;
            *existing = *child; // pages may be using this object
        }
        const auto& result = existing ? existing : child;
        merged.push_back(result);
        if (isServerBehind) unsentChildren.push_back(result);
    }
    ReplaceChildren(merged);
    return unsentChildren;
}

static std::shared_ptr<ChildModel> OnlyProgressOf(const ChildModel& child) {
    const auto copy = std::make_shared<ChildModel>();
    copy->userId = child.userId;
    copy->childsId = child.childsId;
    copy->CopyProgress(child);
    copy->CopyLocalData(child);
    return copy;
}

void UserManager::ReplaceChildren(ChildList children) {
    const ChildList previous = std::exchange(grownup.children, std::move(children));
    if (ExtraUserData::CurrentNamespace().empty()) return;
    auto childrenWhoLeft = ExtraUserData::Get(ChildrenWhoLeft);
    for (auto& child : previous) childrenWhoLeft[child->childsId] = OnlyProgressOf(*child);
    for (auto& child : grownup.children) childrenWhoLeft.erase(child->childsId);
    ExtraUserData::Set(ChildrenWhoLeft, childrenWhoLeft);
}

// Replaces a child's id in all stored preferences except those that belong to a family.
static void RenameInPreferences(const std::string& id, const std::string& newId) {
    for (auto& key : Preferences::Keys()) {
        if (key.starts_with("ExtraUserData_g")) continue;
        const std::string text = Preferences::Get<JsonValue>(key).text;
        const std::string newKey = Replace(key, id, newId);
        const std::string newText = Replace(text, id, newId);
        if (newKey == key && newText == text) continue;
        Preferences::Delete(key);
        Preferences::Set(newKey, JsonValue{newText});
    }
}

void UserManager::RecognizePupils(const std::vector<TeacherChild>& pupils) {
    ChildList known = grownup.children;
    // These are copies. RenameInPreferences changes the stored ones.
    for (auto& [id, child] : ExtraUserData::Get(ChildrenWhoLeft)) known.push_back(child);
    for (auto& child : known) {
        const auto pupil = std::ranges::find(pupils, child->userId, &TeacherChild::userId);
        if (pupil == pupils.end() || pupil->childsId == child->childsId) continue;
        const std::string previousId = child->childsId;
        child->childsId = pupil->childsId;
        if (grownup.currentChildId == previousId) grownup.currentChildId = pupil->childsId;
        RenameInPreferences(previousId, pupil->childsId);
        SaveUser();
    }
}

// --- Login and logout ---

void UserManager::LoginRemoteGrownup(SyncGuidResponse login) {
    if (login.grownupId <= 0 && login.teacherId < 1)
        return LogUtil::Error("GrownupID is null: Cannot signin Grownup without a GrownupID");
    ReplaceChildren({}); // before the ids below change, so that their progress is kept for their own account
    if (!login.children.empty()) SetCurrentChild(login.children.front()->childsId);
    grownup.SetGrownupId(login.grownupId);
    grownup.emailAddr = login.emailAddr;
    grownup.emailStatus = login.emailStatus;
    grownup.loginHash = login.loginHash;
    grownup.cohortId = login.cohortId;
    grownup.loginType = login.loginType;
    grownup.districtId = login.districtId;
    grownup.grownupName = login.name;
    grownup.grownupAge = login.age;
    grownup.grownupRelation = login.relation;
    grownup.SetUnlockedGrownupGuidesMask(login.unlockedGrownupGuidesMask);
    grownup.teacherId = std::max(login.teacherId, 0);
    grownup.SetCompletedGrownupGuidesMask(login.completedGrownupGuidesMask);
    grownup.pin = IsTeacher() ? login.pin : "";

    TemporaryData().ShouldShowAppOutOfDateErrorDialog = false; // it was about the previous account
    if (IsAppUpdateRequired(login.children)) AskForAppUpdate();
    const ChildList unsentChildren = MergeChildren(login.children, NotifyGrownup::Yes);
    RememberLogin();
    UserSwitched();
    if (!unsentChildren.empty()) SyncUserWithServer().Forget();
}

void UserManager::LoginNewGrownup(const FtueSignupResponse& signup) {
    ReplaceChildren(signup.children);
    // Keep only the previous account's guid, which was just sent with the sign-up.
    GrownupModel account;
    account.grownupGuid = grownup.grownupGuid;
    account.children = grownup.children;
    grownup = std::move(account);
    grownup.SetGrownupId(signup.grownupId);
    grownup.emailAddr = signup.email;
    grownup.emailStatus = signup.emailStatus;
    grownup.loginHash = signup.loginHash;
    grownup.cohortId = signup.cohortId;
    grownup.grownupName = signup.name;
    grownup.grownupAge = signup.age;
    grownup.grownupRelation = signup.relation;
    if (!grownup.children.empty()) SetCurrentChild(grownup.children.front()->childsId);
    for (auto& child : grownup.children) {
        child->SetCurriculumVersion(SaveDataMigrator::GetLatestVersion());
        child->agreed = child->PlaceAndStamp();
    }
    RememberLogin();
    UserUpdated();
}

void UserManager::RememberLogin() {
    ExtraUserData::AdoptOldValues(); // needs the previous LastSeenGrownupId
    if (grownup.GrownupId() > 0) PrefsUtil::SetLastSeenGrownupId(grownup.GrownupId());
    // Store the login first: even if the app closes right after this, the next start opens this account.
    if (!IsTeacher()) Secrets::WriteCredential(grownup.loginHash).Forget();
    PrefsUtil::SetExplicitlyLoggedOut(false);
    SaveUser();
    LoggedIn();
}

void UserManager::UpdateEmailAddress(const std::string& newEmail) {
    grownup.emailStatus = GrownupModel::UnknownEmailStatus;
    grownup.emailAddr = newEmail;
    UserUpdated();
}

void UserManager::Logout() {
    LoggingOut();
    TemporaryData().ResetAll();
    TemporaryData().WentToFtueFromLogout = true;
    PrefsUtil::SetExplicitlyLoggedOut(true);
    UnsyncedDataPersistence::SetBackgroundMusicEnabled(true);
    MakeNewAccount();
    SaveUser();
    UserUpdated();
    LoggedOut();
}
