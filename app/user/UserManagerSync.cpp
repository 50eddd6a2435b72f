// The part of UserManager that talks to the member server.
#include "app/base/BuildInfo.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/user/AccountFile.h"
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
    const SameAccount account;
    SyncQueue& queue = syncs[ExtraUserData::CurrentNamespace()];
    const int asked = ++queue.asked;
    const auto turn = co_await queue.oneByOne.Enter();
    if (!account) co_return ResponseStatus::Unknown;
    if (queue.answered < asked) {
        const int answered = queue.asked;
        queue.status = co_await ListenAndTell();
        queue.answered = answered;
    }
    co_return queue.status;
}

// What a reply replaces here. If it changes amid the request, the reply may be older.
static std::string ReplacedBySync(const GrownupModel& grownup) {
    std::string text = grownup.emailAddr;
    for (auto& child : grownup.children)
        text += fmt::format("\n{}\n{}\n{}\n{}\n{}\n{} {}", child->childsId, child->childsName,
                            child->childsGender, child->avatarNumber, child->childsClassCode,
                            child->agreed.place.lesson, child->agreed.place.task);
    return text;
}

Task<ResponseStatus> UserManager::ListenAndTell() {
    const SameAccount account;
    const std::string before = ReplacedBySync(grownup);
    const auto response = co_await AskServer();

    if (!account) {
        if (grownup.GrownupId() < 0)
            BuildInfo::ReportError("SyncUserWithServer completed but the user is logged out",
                                   EnumName(response.status));
        co_return ResponseStatus::Unknown;
    }
    if (response.HasErrors()) {
        SyncWasRefused(response);
        co_return response.status;
    }
    if (!response.Successful() || !response.data) {
        LogUtil::Log("TrySyncGrownup error: " + EnumName(response.status));
        co_return response.Successful() ? ResponseStatus::Unknown : response.status;
    }
    if (!co_await IsAboutThisAccount(*response.data)) {
        BuildInfo::ReportError("OpenAppSync returned another account", "");
        co_return ResponseStatus::Unknown;
    }
    if (ReplacedBySync(grownup) != before) {
        static constexpr int PauseInMilliseconds = 5000;
        co_await Delay(PauseInMilliseconds);
        if (!account) co_return ResponseStatus::Unknown;
        co_return co_await ListenAndTell();
    }

    co_await TellWhatIsMissing(UpdateUser(*response.data), *response.data);
    if (!account) co_return ResponseStatus::Success;
    co_await ExtraUserData::ReconcileAsync(*response.data);
    co_return ResponseStatus::Success;
}

// Progress takes the guides along.
Task<> UserManager::TellWhatIsMissing(ChildList children, OpenAppSyncResponse known) {
    const bool areGuidesMissing = (grownup.UnlockedGrownupGuidesMask() & ~known.unlockedGrownupGuides) != 0 ||
                                  (grownup.CompletedGrownupGuidesMask() & ~known.completedGrownupGuides) != 0;
    if (const auto child = CurrentChild(); children.empty() && child && areGuidesMissing) children = {child};
    if (children.empty()) co_return;
    const SameAccount account;
    co_await ChildProgress::Send(children);
    if (account) SaveUser(); // what the server knows by now
}

// Each login may bring the next hash, with which alone the account can be reached from then on, also by
// whoever has logged out.
static Task<> KeepNextHash(std::string usedHash, int grownupId, std::string nextHash) {
    GrownupModel& grownup = Users().Grownup();
    const bool isSignedIn = grownup.loginHash == usedHash;
    if (isSignedIn && grownup.GrownupId() != grownupId) co_return; // it is another family's
    if (isSignedIn) {
        grownup.loginHash = nextHash;
        Users().SaveUser();
    }
    if (isSignedIn || co_await Secrets::ReadCredential() == usedHash)
        co_await Secrets::WriteCredential(nextHash);
}

Task<QvApiResponse<GrownupLoginResponse>> UserManager::LogInByHash(std::string loginHash) {
    static Semaphore oneByOne;
    const SameAccount account;
    const bool wasOwn = Users().Grownup().loginHash == loginHash;
    const auto newest = [&] { return account && wasOwn ? Users().Grownup().loginHash : loginHash; };
    const auto turn = co_await oneByOne.Enter();
    QvApiResponse<GrownupLoginResponse> response;
    do {
        loginHash = newest();
        response = co_await QvApi::GrownupLoginByHash(loginHash);
    } while (response.IsLoginOver() && loginHash != newest());
    if (!response.Successful()) co_return response;
    // The hash that has just worked stays, if the reply brings no other.
    std::string& nextHash = response.data->loginHash;
    if (nextHash.empty()) nextHash = loginHash;
    if (nextHash != loginHash) co_await KeepNextHash(loginHash, response.data->grownupId, nextHash);
    co_return response;
}

// The server knows a family by its device, whose id goes with the preferences if they are lost. The login
// hash then introduces the device anew.
Task<QvApiResponse<OpenAppSyncResponse>> UserManager::AskServer() {
    auto response = co_await QvApi::OpenAppSync();
    if (!response.IsLoginRefused() || IsTeacher() || grownup.loginHash.empty()) co_return response;
    const SameAccount account;
    const std::string loginHash = grownup.loginHash;
    const auto login = co_await LogInByHash(loginHash);
    if (!account) co_return response;
    if (login.IsLoginOver()) {
        // The family may have logged in anew meanwhile.
        if (!grownup.IsDeviceAccount() && co_await Secrets::ReadCredential() == loginHash)
            co_await Secrets::ClearCredential();
        co_return response;
    }
    if (!login.Successful()) {
        static_cast<QvApiOutcome&>(response) = login;
        co_return response;
    }
    if (login.data->grownupId != grownup.GrownupId()) {
        BuildInfo::ReportError("A login by hash returned another account",
                               std::to_string(login.data->grownupId));
        co_return {};
    }
    co_await Secrets::WriteCredential(grownup.loginHash);
    response = co_await QvApi::OpenAppSync();
    if (response.IsLoginRefused()) response = {}; // although the login holds
    co_return response;
}

void UserManager::SyncWasRefused(const QvApiOutcome& response) {
    LogUtil::Log("TrySyncGrownup error(s): " + response.ListAllErrorTypes());
    for (auto& error : response.errors)
        LogUtil::Log("Error: " + EnumName(error.type) + " - " + error.message);
    if (response.IsPinRefused()) { // it was changed on the web: the server checks the next one that is typed
        grownup.pin.clear();
        SaveUser();
    }
    if (!response.IsLoginRefused()) return;
    // Nothing but the stored login leads a family without an address back, and the server may be wrong.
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
    if (staysLoggedIn) return;
    Logout();
}

// A sync's reply names no family. One of its children or the address tells whose it is; to have no address
// proves nothing, as others have none either.
static bool IsOfFamily(const OpenAppSyncResponse& response, const std::string& email,
                       const ChildList& children) {
    const std::string address = LowerAscii(response.email.value_or(""));
    if (!address.empty() && address == LowerAscii(email)) return true;
    const auto isKnown = [&](const auto& child) {
        return std::ranges::any_of(children, [&](auto& known) { return known->childsId == child->childsId; });
    };
    return std::ranges::any_of(response.children, isKnown);
}

// If both the address and the children have changed on another device, the login tells what they are now: its
// reply names the family.
Task<bool> UserManager::IsAboutThisAccount(OpenAppSyncResponse response) {
    if (IsTeacher()) co_return response.teacherId < 1 || response.teacherId == grownup.teacherId;
    if (IsOfFamily(response, grownup.emailAddr, grownup.children)) co_return true;
    if (grownup.loginHash.empty()) co_return false;
    const auto login = co_await LogInByHash(grownup.loginHash);
    co_return login.Successful() && login.data->grownupId == grownup.GrownupId() &&
        IsOfFamily(response, login.data->email, login.data->children);
}

// All that stands there about a child.
static void RenameInPreferences(const std::string& id, const std::string& newId) {
    for (auto& key : Preferences::KeysBeginningWith("")) {
        if (key.starts_with("ExtraUserData_g")) continue; // belongs to a family
        const std::string text = Preferences::Get<JsonValue>(key).text;
        const std::string newKey = Replace(key, id, newId), newText = Replace(text, id, newId);
        if (newKey == key && newText == text) continue;
        Preferences::Delete(key);
        if (!Preferences::Has(newKey)) Preferences::Set(newKey, JsonValue{newText});
    }
}

void UserManager::RecognisePupils(const std::vector<TeacherChild>& pupils) {
    ChildList known = UnsyncedDataPersistence::GetProgressOfAllAbsent();
    known.insert(known.end(), grownup.children.begin(), grownup.children.end());
    for (auto& child : known) {
        const auto pupil = std::ranges::find(pupils, child->userId, &TeacherChild::userId);
        if (child->userId < 1 || pupil == pupils.end() || pupil->childsId == child->childsId) continue;
        // The family may have logged in here, too.
        const auto ofFamily = UnsyncedDataPersistence::GetProgressOfAbsent(pupil->childsId);
        if (ofFamily && child->IsNewsForServer() && child->Place() > ofFamily->Place())
            UnsyncedDataPersistence::ForgetAbsent(pupil->childsId);
        const std::string earlierId = std::exchange(child->childsId, pupil->childsId);
        if (grownup.currentChildId == earlierId) grownup.currentChildId = pupil->childsId;
        RenameInPreferences(earlierId, pupil->childsId);
        SaveUser();
    }
}

ChildList UserManager::UpdateUser(const OpenAppSyncResponse& response) {
    const std::string email = response.email.value_or(grownup.emailAddr);
    // An account without a login hash is known by its address alone, so that one must not be emptied.
    const bool hasLogin = !email.empty() || !grownup.loginHash.empty();
    if (hasLogin && LowerAscii(email) != LowerAscii(grownup.emailAddr)) grownup.emailAddr = email;
    if (!response.emailStatus.empty()) grownup.emailStatus = response.emailStatus;
    grownup.SetCompletedGrownupGuidesMask(grownup.CompletedGrownupGuidesMask() |
                                          response.completedGrownupGuides);
    // Children that have neither a name nor a match on this device must not replace the family's.
    const bool hasChildren = std::ranges::any_of(response.children, [&](auto& child) {
        return child->IsCompleted() || GetChildById(child->childsId);
    });
    ChildList unknownToServer;
    if (!hasChildren) {
        LogUtil::Log("No children found on server.");
    } else if (!AskForAppUpdate(response.children)) {
        unknownToServer = TakeChildren(response.children);
        if (!GetChildById(grownup.currentChildId)) SetCurrentChild(grownup.children.front()->childsId);
    }
    SaveUser();
    UserUpdated();
    return unknownToServer;
}

ChildList UserManager::TakeChildren(const ChildList& remote, bool tellGrownup) {
    ChildList merged, unknownToServer;
    for (auto& child : remote) {
        const std::shared_ptr<ChildModel> known = GetChildById(child->childsId);
        if (known && known->IsOfNewerApp()) {
            merged.push_back(known); // saved by a newer app, whose order of lessons this one doesn't know
            continue;
        }
        const auto here = known ? known : UnsyncedDataPersistence::GetProgressOfAbsent(child->childsId);
        const bool isUnknown = ChildProgress::Merge(*child, here, tellGrownup && !known);
        // A reply may leave out the name and the gender.
        if (known && !child->HasOwnName()) child->childsName = known->childsName;
        if (known && child->childsGender.empty()) child->childsGender = known->childsGender;
        if (known) *known = *child; // pages may hold this very object
        merged.push_back(known ? known : child);
        if (isUnknown) unknownToServer.push_back(merged.back());
    }
    ReplaceChildren(merged);
    return unknownToServer;
}

// --- Login and logout ---

// Whoever has played here last, or else the first child.
static std::string WhoPlaysFirst(const ChildList& children) {
    const std::string last = PrefsUtil::GetLastPlayingChild();
    const bool isThere = std::ranges::any_of(children, [&](auto& child) { return child->childsId == last; });
    return isThere ? last : children.front()->childsId;
}

void UserManager::LoginRemoteGrownup(SyncGuidResponse login) {
    if (login.grownupId <= 0 && login.teacherId < 1)
        return LogUtil::Error("GrownupID is null: Cannot signin Grownup without a GrownupID");
    const bool isSameFamily = login.teacherId < 1 && !IsTeacher() && login.grownupId == grownup.GrownupId();
    const bool isSameTeacher = login.teacherId > 0 && login.teacherId == grownup.teacherId;
    if (!isSameFamily && !isSameTeacher) ReplaceChildren({}); // while ExtraUserData is still theirs
    if (!login.children.empty()) SetCurrentChild(WhoPlaysFirst(login.children));
    grownup.SetGrownupId(login.grownupId);
    grownup.emailAddr = login.emailAddr;
    grownup.emailStatus = login.emailStatus;
    if (!isSameFamily || !login.loginHash.empty()) {
        grownup.loginHash = login.loginHash;
        grownup.sealedLoginHash.clear();
    }
    grownup.cohortId = login.cohortId;
    grownup.loginType = login.loginType;
    grownup.districtId = login.districtId;
    grownup.grownupName = login.name;
    grownup.grownupAge = login.age;
    grownup.grownupRelation = login.relation;
    grownup.SetUnlockedGrownupGuidesMask(login.unlockedGrownupGuidesMask);
    grownup.teacherId = std::max(login.teacherId, 0);
    grownup.SetCompletedGrownupGuidesMask(login.completedGrownupGuidesMask |
                                          ExtraUserData::Get(DataKeys::CompletedGuides));
    grownup.pin = IsTeacher() ? login.pin : "";

    AskForAppUpdate(login.children);
    const ChildList unknownToServer = TakeChildren(login.children, true);
    RememberLogin();
    UserSwitched();
    if (!unknownToServer.empty()) SyncUserWithServer().Forget();
}

void UserManager::LoginNewGrownup(const FtueSignupResponse& signup) {
    ReplaceChildren(signup.children);
    // Of whoever was signed in before, only the guid stays, which the sign-up has just sent.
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
        child->agreed = child->Stamped();
    }
    RememberLogin();
    UserUpdated();
}

void UserManager::RememberLogin() {
    ExtraUserData::AdoptOldValues(); // as long as it's known who was here last
    if (grownup.GrownupId() > 0) PrefsUtil::SetLastSeenGrownupId(grownup.GrownupId());
    // First the login: whatever ends the app from here on, the next start leads into this account.
    if (!IsTeacher()) Secrets::WriteCredential(grownup.loginHash).Forget();
    PrefsUtil::SetExplicitlyLoggedOut(IsTeacher()); // the stored login is not a teacher's
    AccountFile::GiveUpWaitingAccount();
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
    HandOver().ResetAll();
    HandOver().WentToFtueFromLogout = true;
    PrefsUtil::SetExplicitlyLoggedOut(true);
    UnsyncedDataPersistence::SetBackgroundMusicEnabled(true);
    // The only way back, and as they signed in, the disk may have been full.
    if (grownup.emailAddr.empty() && !grownup.loginHash.empty())
        Secrets::WriteCredential(grownup.loginHash).Forget();
    MakeNewAccount();
    SaveUser();
    UserUpdated();
    LoggedOut();
}
