// The part of UserManager that talks to the member server.
#include "app/base/BuildInfo.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/user/ChildProgress.h"
#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/SignedInAccount.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/store/Secrets.h"

#include <algorithm>

// --- Sync ---

// The local data that a sync replaces, as text. If it changes during a request, the reply is out of date.
static std::string DataThatSyncReplaces(const GrownupModel& grownup) {
    std::string text = grownup.emailAddr;
    for (auto& child : grownup.children)
        text += fmt::format("\n{}\n{}\n{}\n{}\n{}\n{} {}", child->childsId, child->childsName,
                            child->childsGender, child->avatarNumber, child->childsClassCode,
                            child->lastSeenOnServer.place.lesson, child->lastSeenOnServer.place.task);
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
    const SignedInAccount accountBefore;
    const std::string dataBefore = DataThatSyncReplaces(grownup);
    const auto response = co_await RequestSync();
    if (!accountBefore.IsStillSignedIn()) {
        const bool isLoggedOut = grownup.GrownupId() < 0;
        if (isLoggedOut)
            BuildInfo::ReportError("SyncUserWithServer completed but the user is logged out",
                                   EnumName(response.status));
        co_return ResponseStatus::Unknown;
    }
    if (response.HasErrors()) {
        HandleRefusedSync(response);
        co_return response.status;
    }
    const bool hasData = response.Successful() && response.data;
    if (!hasData) {
        LogUtil::Log("TrySyncGrownup error: " + EnumName(response.status));
        co_return response.Successful() ? ResponseStatus::Unknown : response.status;
    }
    const bool isOutOfDate = DataThatSyncReplaces(grownup) != dataBefore;
    if (isOutOfDate) co_return ResponseStatus::Unknown;

    const ChildList childrenToSend = UpdateUser(*response.data);
    co_await ChildProgress::Send(childrenToSend);
    if (accountBefore.IsStillSignedIn()) co_await ExtraUserData::ReconcileAsync(*response.data);
    // UpdateUser leaves the children alone if a newer app version saved one of them.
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
    const SignedInAccount accountBefore;
    const auto login = co_await LogInByHash(grownup.loginHash);
    if (!accountBefore.IsStillSignedIn() || login.IsLoginInvalid()) co_return response;
    if (!login.data) {
        // The login has failed, but wasn't refused: there may be no connection. Return this outcome, since
        // the caller would log the family out for a refused sync.
        response.CopyOutcome(login);
        co_return response;
    }
    grownup.loginHash = login.data->loginHash;
    Secrets::WriteCredential(grownup.loginHash).Forget();
    SaveUser();
    co_return co_await QvApi::OpenAppSync();
}

static void ReportRefusedLogin(const QvApiOutcome& response, bool staysLoggedIn) {
    if (!staysLoggedIn) LogUtil::Log("AppSync: Grownup credentials are invalid, logging out");
    BuildInfo::ReportError(staysLoggedIn ? "OpenAppSync returned invalidGrownupCredentials, keeping the login"
                                         : "OpenAppSync returned invalidGrownupCredentials, forcing logout",
                           "",
                           {{"auth",
                             {{"grownup_id", std::to_string(Users().Grownup().GrownupId())},
                              {"device_id", Device::I().Alias()},
                              {"is_teacher", Users().IsTeacher() ? "true" : "false"},
                              {"errors", response.ListAllErrorTypes()}}}});
}

void UserManager::HandleRefusedSync(const QvApiOutcome& response) {
    LogUtil::Log("TrySyncGrownup error(s): " + response.ListAllErrorTypes());
    for (auto& error : response.errors)
        LogUtil::Log("Error: " + EnumName(error.type) + " - " + error.message);
    if (response.IsPinRefused()) {
        // The teacher has changed the PIN on the web. Forget the old one, so that the next PIN entered here
        // is checked by the server.
        grownup.pin.clear();
        SaveUser();
    }
    if (!response.IsLoginRefused()) return;
    // Without an email address, the stored login is the family's only way back, and the server may be wrong.
    const bool staysLoggedIn = grownup.IsDeviceAccount();
    ReportRefusedLogin(response, staysLoggedIn);
    if (!staysLoggedIn) Logout();
}

static void UpdateGrownup(GrownupModel& grownup, const OpenAppSyncResponse& response) {
    const std::string email = response.email.value_or("");
    const bool isNewEmail = LowerAscii(email) != LowerAscii(grownup.emailAddr);
    // An account without a login hash is known by its address, which is therefore never cleared.
    const bool mustKeepEmail = email.empty() && grownup.loginHash.empty();
    if (isNewEmail && !mustKeepEmail) grownup.emailAddr = email;
    if (!response.emailStatus.empty()) grownup.emailStatus = response.emailStatus;
    grownup.SetCompletedGrownupGuidesMask(grownup.CompletedGrownupGuidesMask() |
                                          response.completedGrownupGuides);
}

ChildList UserManager::UpdateUser(const OpenAppSyncResponse& response) {
    UpdateGrownup(grownup, response);
    ChildList childrenToSend;
    if (response.children.empty()) {
        LogUtil::Log("No children found on server.");
    } else if (IsAppUpdateRequired(response.children)) {
        AskForAppUpdate();
    } else {
        childrenToSend = MergeChildren(response.children, NotifyGrownup::No);
        const bool isChoosingPupil = IsTeacher() && grownup.currentChildId.empty();
        if (!isChoosingPupil && !GetChildById(grownup.currentChildId))
            SetCurrentChild(grownup.children.front()->childsId);
    }
    SaveUser();
    UserUpdated();
    return childrenToSend;
}

// --- Adding and removing children ---

// The progress of children who have left this device. The server may not have all of it, and they may come
// back.
static const GrownupKey<std::map<std::string, std::shared_ptr<ChildModel>>> ChildrenWhoLeft{
    "ChildrenWhoLeft"};

ChildList UserManager::MergeChildren(const ChildList& remote, NotifyGrownup notify) {
    auto childrenWhoLeft = ExtraUserData::Get(ChildrenWhoLeft);
    ChildList merged, childrenToSend;
    for (auto& child : remote) {
        const std::shared_ptr<ChildModel> existing = GetChildById(child->childsId);
        // If this device has never had the child, `local` is null.
        const std::shared_ptr<ChildModel> local = existing ? existing : childrenWhoLeft[child->childsId];
        const bool isServerBehind = ChildProgress::AddLocalProgress(*child, local, notify);
        if (existing) {
            if (!child->HasOwnName()) child->childsName = existing->childsName;
            *existing = *child; // pages may be using `existing`, so it isn't replaced
        }
        const auto& result = existing ? existing : child;
        merged.push_back(result);
        if (isServerBehind) childrenToSend.push_back(result);
    }
    ReplaceChildren(merged);
    return childrenToSend;
}

// What this device keeps of a child who leaves it. If she comes back, the server sends the rest.
static std::shared_ptr<ChildModel> KeptDataOf(const ChildModel& child) {
    const auto copy = std::make_shared<ChildModel>();
    copy->userId = child.userId;
    copy->childsId = child.childsId;
    copy->CopyProgress(child);
    copy->CopyLocalData(child);
    return copy;
}

void UserManager::ReplaceChildren(ChildList children) {
    const ChildList previous = std::exchange(grownup.children, std::move(children));
    const bool hasAccount = !ExtraUserData::CurrentNamespace().empty();
    if (!hasAccount) return; // nobody can log in again and ask for the previous children
    // Keep the progress of all previous children except those who are still here.
    auto childrenWhoLeft = ExtraUserData::Get(ChildrenWhoLeft);
    for (auto& child : previous) childrenWhoLeft[child->childsId] = KeptDataOf(*child);
    for (auto& child : grownup.children) childrenWhoLeft.erase(child->childsId);
    ExtraUserData::Set(ChildrenWhoLeft, childrenWhoLeft);
}

// Gives a pupil's stored preferences her new id. Those of families keep the old id: if a family on this
// device had the pupil's place in the class before, the old id is still that of their child.
static void ReplacePupilId(const std::string& id, const std::string& newId) {
    for (auto& key : Preferences::Keys()) {
        const bool belongsToFamily = key.starts_with("ExtraUserData_g"); // teachers' keys have a t instead
        if (belongsToFamily) continue;
        const std::string text = Preferences::Get<JsonValue>(key).text;
        const std::string newKey = Replace(key, id, newId);
        const std::string newText = Replace(text, id, newId);
        if (newKey == key && newText == text) continue;
        Preferences::Delete(key);
        Preferences::Set(newKey, JsonValue{newText});
    }
}

// A pupil's childsId changes when a family takes over her place in the class, but her userId stays the same.
void UserManager::RecognizePupils(const std::vector<TeacherChild>& pupils) {
    ChildList known = grownup.children;
    for (auto& [id, child] : ExtraUserData::Get(ChildrenWhoLeft)) known.push_back(child);
    for (auto& child : known) {
        const auto pupil = std::ranges::find(pupils, child->userId, &TeacherChild::userId);
        if (pupil == pupils.end() || pupil->childsId == child->childsId) continue;
        const std::string previousId = child->childsId;
        // The children who left are only copies here: ReplacePupilId changes the stored ones.
        child->childsId = pupil->childsId;
        if (grownup.currentChildId == previousId) grownup.currentChildId = pupil->childsId;
        ReplacePupilId(previousId, pupil->childsId);
        SaveUser(); // along with the preferences
    }
}

// --- Login and logout ---

static void CopyAccount(const SyncGuidResponse& login, GrownupModel& grownup) {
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
    grownup.SetCompletedGrownupGuidesMask(login.completedGrownupGuidesMask);
    grownup.teacherId = std::max(login.teacherId, 0);
    grownup.pin = grownup.teacherId > 0 ? login.pin : "";
}

void UserManager::LoginRemoteGrownup(SyncGuidResponse login) {
    if (login.grownupId < 1 && login.teacherId < 1)
        return LogUtil::Error("GrownupID is null: Cannot signin Grownup without a GrownupID");
    // Before CopyAccount changes the account's id, store the previous children's progress under the old one.
    ReplaceChildren({});
    CopyAccount(login, grownup);
    // Choose a child before MergeChildren: if it converts a child's place to a new lesson order, the map
    // tells the grown-up only about the current child.
    if (!login.children.empty()) SetCurrentChild(login.children.front()->childsId);

    TemporaryData().ShouldShowAppOutOfDateErrorDialog = false; // the dialog was for the previous account
    if (IsAppUpdateRequired(login.children)) AskForAppUpdate();
    const ChildList childrenToSend = MergeChildren(login.children, NotifyGrownup::Yes);
    CompleteLogin();
    UserSwitched();
    if (!childrenToSend.empty()) SyncUserWithServer().Forget();
}

void UserManager::LoginNewGrownup(const FtueSignupResponse& signup) {
    ReplaceChildren(signup.children);
    // Start a new account with these children. Only the guid stays: the server has just received it.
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
        child->lastSeenOnServer = child->PlaceAndStamp();
    }
    CompleteLogin();
    UserUpdated();
}

void UserManager::CompleteLogin() {
    // Values from older app versions belong to the family that was last signed in, so AdoptOldValues has to
    // run before LastSeenGrownupId changes.
    ExtraUserData::AdoptOldValues();
    if (grownup.GrownupId() > 0) PrefsUtil::SetLastSeenGrownupId(grownup.GrownupId());
    // The login is stored first: if the app closes before the account is saved, the next start can still log
    // in. Teachers have no login hash, and log in with their PIN.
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
