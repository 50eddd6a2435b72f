#include "app/user/AccountChanges.h"

#include "app/base/WebUtils.h"
#include "app/user/ExtraUserData.h"
#include "app/user/Names.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/UserManager.h"
#include "engine/base/Singletons.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"

#include <algorithm>
#include <cctype>

struct Queue {
    Semaphore oneByOne;
    std::weak_ptr<void> underWay;
};
static std::map<std::string, Queue>& Queues() { // of this account, by what is changed
    return Single<std::map<std::string, std::map<std::string, Queue>>>()[ExtraUserData::CurrentNamespace()];
}

static constexpr const char* Grownup = "grownup";       // the name, the address, the relation
static constexpr const char* ListOfChildren = "family"; // who belongs to the family

// A child goes by its id.
static Task<Semaphore::Turn> AwaitTurn(std::string changed) {
    const SameAccount account;
    Queue& queue = Queues()[changed];
    auto turn = co_await queue.oneByOne.Enter();
    if (!account) throw Cancelled();
    queue.underWay = turn;
    co_return turn;
}

bool AccountChanges::AreUnderWay() {
    return std::ranges::any_of(Queues(), [](auto& queue) { return !queue.second.underWay.expired(); });
}

Task<Semaphore::Turn> AccountChanges::AwaitTurnToRemoveChild() { return AwaitTurn(ListOfChildren); }

// --- What is on its way ---

template <class T>
static const std::optional<T>& Newest(const std::optional<T>& before, const std::optional<T>& later) {
    return later ? later : before;
}
ChildChange ChildChange::With(const ChildChange& later) const {
    return {Newest(name, later.name), Newest(gender, later.gender), Newest(avatarNumber, later.avatarNumber)};
}
GrownupChange GrownupChange::With(const GrownupChange& later) const {
    return {Newest(name, later.name), Newest(email, later.email), Newest(relation, later.relation)};
}
template <class T> static std::optional<T> If(bool isKept, const std::optional<T>& value) {
    return isKept ? value : std::nullopt;
}

ChildChange ChildChange::Without(const ChildChange& other) const {
    return {If(name != other.name, name), If(gender != other.gender, gender),
            If(avatarNumber != other.avatarNumber, avatarNumber)};
}
GrownupChange GrownupChange::Without(const GrownupChange& other) const {
    return {If(name != other.name, name), If(email != other.email, email),
            If(relation != other.relation, relation)};
}

template <class T> static std::optional<T>
Pending(const std::optional<T>& value, const std::optional<T>& then, const std::optional<T>& now) {
    return If(now == then || now == value, value);
}
ChildChange ChildChange::Since(const ChildChange& then, const ChildChange& now) const {
    return {Pending(name, then.name, now.name), Pending(gender, then.gender, now.gender),
            Pending(avatarNumber, then.avatarNumber, now.avatarNumber)};
}
GrownupChange GrownupChange::Since(const GrownupChange& then, const GrownupChange& now) const {
    return {Pending(name, then.name, now.name), Pending(email, then.email, now.email),
            Pending(relation, then.relation, now.relation)};
}

GrownupChange GrownupChange::Of(const GrownupModel& grownup) {
    return {grownup.grownupName, grownup.emailAddr, grownup.grownupRelation};
}

// What was sent, in its order. Each change expires as its request ends.
template <class Change> using Sent = std::vector<std::weak_ptr<const Change>>;
static std::map<std::string, Sent<ChildChange>> sentChildren;   // by child
static std::map<std::string, Sent<GrownupChange>> sentGrownups; // by account

template <class Change> static Change WithAll(Change known, const Sent<Change>& sent) {
    for (auto& change : sent)
        if (const auto later = change.lock()) known = known.With(*later);
    return known;
}
// What is on its way already isn't sent again: if the server refuses it, the rest still counts.
template <class Change> static std::shared_ptr<const Change> Send(Sent<Change>& sent, const Change& change) {
    std::erase_if(sent, [](auto& earlier) { return earlier.expired(); });
    const auto held = std::make_shared<const Change>(change.Without(WithAll(Change(), sent)));
    sent.push_back(held);
    return held;
}

ChildChange AccountChanges::Latest(const ChildModel& child) {
    return WithAll(ChildChange::Of(child), sentChildren[child.childsId]);
}
GrownupChange AccountChanges::LatestGrownup() {
    return WithAll(GrownupChange::Of(Users().Grownup()), sentGrownups[ExtraUserData::CurrentNamespace()]);
}

bool AccountChanges::IsEmailCertain() {
    return LatestGrownup().email == Users().Grownup().emailAddr &&
           !ExtraUserData::Get(DataKeys::IsGrownupUncertain);
}

// --- Answers ---

// Seconds to ask for the account, and then to send the change. Together they last no longer than one request
// elsewhere, since a form waits for them.
static constexpr double LimitToAsk = 10, LimitToSend = WebUtils::kDefaultJsonTimeout - LimitToAsk;

static const QvApiOutcome NoAnswer{.status = ResponseStatus::ConnectionError};

static Task<> AwaitBriefly(TaskHandle asked) {
    co_await Wait{.milliseconds = LimitToAsk * 1000, .until = [asked] { return asked.IsOver(); }};
}

// Gives what the server says to a sync.
static Task<ResponseStatus> BringAccount() {
    const SameAccount account;
    const auto sync = Users().SyncUserWithServer();
    co_await AwaitBriefly(sync);
    if (!account) throw Cancelled();
    co_return sync.IsDone() ? sync.Result() : ResponseStatus::ConnectionError;
}

// The server knows the family, and won't have the change itself.
static bool IsChangeRefused(const QvApiOutcome& answer) {
    return answer.HasErrors() && !answer.IsLoginRefused();
}

Task<bool> AccountChanges::Clarify(QvApiOutcome answer) {
    if (answer.Successful() || IsChangeRefused(answer)) co_return true;
    co_return co_await BringAccount() == ResponseStatus::Success;
}

struct AskedAccount {
    std::optional<OpenAppSyncResponse> onServer;
    QvApiOutcome failure; // why there is none
};

// The account as the server has it: another device may have changed it since the last sync. Without an answer
// nothing is sent, since each change sends the other values, too, and would bring back old ones.
static Task<AskedAccount> AskForAccount() {
    const SameAccount account;
    const auto asked = Users().AskForAccount();
    co_await AwaitBriefly(asked);
    if (!account) throw Cancelled();
    if (!asked.IsDone()) co_return {{}, NoAnswer};
    const auto answer = asked.Result();
    if (answer.Successful() && answer.data) co_return {answer.data, {}};
    const bool isLoginOver = answer.IsLoginRefused() && co_await BringAccount() == ResponseStatus::Error;
    co_return {{}, isLoginOver ? QvApiOutcome(answer) : NoAnswer};
}

// --- The grown-up ---

// A sync tells neither the name nor the relation, but a login does, and the address too.
static Task<> LearnGrownup() {
    GrownupModel& grownup = Users().Grownup();
    if (!ExtraUserData::Get(DataKeys::IsGrownupUncertain) || grownup.loginHash.empty()) co_return;
    const auto login = co_await UserManager::LogInByHash(grownup.loginHash);
    if (!login.Successful() || login.data->grownupId != grownup.GrownupId()) co_return;
    ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    grownup.grownupName = login.data->name;
    grownup.grownupRelation = login.data->relation;
    grownup.emailAddr = login.data->email;
    grownup.emailStatus = login.data->emailStatus;
    Users().SaveUser();
    UserManager::UserUpdated();
}

// After a lost answer: whether the server has taken the change after all.
static Task<bool> HasArrived(GrownupChange sent) {
    const SameAccount account;
    co_await AccountChanges::Clarify(NoAnswer);
    co_await AwaitBriefly(LearnGrownup());
    if (!account) co_return false;
    co_return GrownupChange::Of(Users().Grownup()).Has(sent);
}

Task<QvApiResponse<EmptyResponse>> AccountChanges::UpdateGrownup(GrownupChange change) {
    const auto sent = Send(sentGrownups[ExtraUserData::CurrentNamespace()], change);
    const auto turn = co_await AwaitTurn(Grownup);
    std::string email = sent->email.value_or("");
    if (!sent->email) { // the server wants the address with each change
        const auto [onServer, failure] = co_await AskForAccount();
        if (!onServer) co_return {failure, {}};
        email = onServer->email.value_or("");
    }
    if (Device::I().Network() == NetworkKind::None) co_return {NoAnswer, {}}; // nothing has left the device
    const SameAccount account;
    GrownupModel& grownup = Users().Grownup();
    const std::string emailBefore = grownup.emailAddr;
    const bool wasUncertain = ExtraUserData::Get(DataKeys::IsGrownupUncertain);
    ExtraUserData::Set(DataKeys::IsGrownupUncertain, true); // first: the app may be ended amid the request
    auto response = co_await QvApi::UpdateGrownupProfile(sent->name.value_or(""), email,
                                                         sent->relation.value_or(""), LimitToSend);
    if (!account) co_return response;
    const bool isLost = !response.Successful() && !response.HasErrors();
    // An answer says nothing about an earlier change whose own answer was lost.
    if (!isLost && !wasUncertain) ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    if (isLost && co_await HasArrived(*sent)) response.status = ResponseStatus::Success;
    if (response.HasErrors()) co_await Clarify(response);
    if (!response.Successful()) co_return response;
    if (sent->name) grownup.grownupName = *sent->name;
    if (sent->relation) grownup.grownupRelation = *sent->relation;
    // Otherwise a sync was quicker, and has brought the address that the server has by now. Only a sync takes
    // an address away.
    if (grownup.emailAddr == emailBefore && email != emailBefore && !email.empty())
        Users().UpdateEmailAddress(email);
    Users().SaveUser();
    co_return response;
}

Task<QvWebResponse> AccountChanges::ChangeEmail(std::string newEmail) {
    const auto turn = co_await AwaitTurn(Grownup);
    const SameAccount account;
    QvWebResponse response = co_await QvApiManager::ChangeEmail(newEmail);
    if (!account) co_return response;
    if (response.Status == QvResponseStatus::Success) {
        Users().UpdateEmailAddress(newEmail);
        Users().SaveUser();
    }
    const bool isLost = response.Status == QvResponseStatus::ConnectionOrServerError;
    if (isLost && co_await HasArrived({.email = newEmail})) response = {.Status = QvResponseStatus::Success};
    co_return response;
}

// --- A child ---

// What the server knows of a child, and nobody has edited here.
static ChildChange Elsewhere(const ChildModel& onServer, const ChildModel& here) {
    ChildChange known;
    if (!onServer.childsGender.empty()) known.gender = onServer.childsGender;
    if (here.HasOwnName() && !onServer.HasOwnName()) return known; // it has missed the name and the avatar
    if (!onServer.childsName.empty()) known.name = onServer.childsName;
    known.avatarNumber = onServer.avatarNumber;
    return known;
}

// Each value on its own: where a sync was quicker, it has brought what the server has by now.
static void Take(const ChildChange& saved, const ChildModel& before, ChildModel& child) {
    const auto take = [](const auto& value, const auto& old, auto& now) {
        if (value && now == old) now = *value;
    };
    take(saved.name, before.childsName, child.childsName);
    take(saved.gender, before.childsGender, child.childsGender);
    take(saved.avatarNumber, before.avatarNumber, child.avatarNumber);
}

static Task<bool> HasArrived(std::string childId, ChildChange sent) {
    co_await AccountChanges::Clarify(NoAnswer);
    const auto child = Users().GetChildById(childId);
    if (!child) co_return false;
    co_return ChildChange::Of(*child).Has(sent);
}

Task<QvWebResponse> AccountChanges::UpdateChild(std::string childId, ChildChange change) {
    const auto sent = Send(sentChildren[childId], change);
    const auto turn = co_await AwaitTurn(childId);
    const auto [onServer, failure] = co_await AskForAccount();
    if (!onServer)
        co_return {.Status = failure.IsLoginRefused() ? QvResponseStatus::InvalidGrownupCredentials
                                                      : QvResponseStatus::ConnectionOrServerError};
    auto child = Users().GetChildById(childId);
    if (!child) co_return {.Status = QvResponseStatus::InvalidChildId}; // has left the family meanwhile
    const ChildModel before = *child;
    ChildChange profile = *sent;
    for (auto& known : onServer->children)
        if (known->childsId == childId) profile = Elsewhere(*known, before).With(*sent);
    ChildModel changed = before;
    Take(profile, before, changed);
    QvWebResponse response = co_await QvApiManager::UpdateChild(changed, LimitToSend);
    const bool isLost = response.Status == QvResponseStatus::ConnectionOrServerError;
    if (isLost && co_await HasArrived(childId, *sent)) response = {.Status = QvResponseStatus::Success};
    child = Users().GetChildById(childId);
    if (response.Status != QvResponseStatus::Success || !child) co_return response;
    Take(profile, before, *child);
    Users().SaveUser();
    UserManager::UserUpdated();
    co_return response;
}

Task<> AccountChanges::RepeatChild(std::string childId) {
    const auto turn = co_await AwaitTurn(childId);
    if (const auto child = Users().GetChildById(childId)) co_await QvApiManager::UpdateChild(*child);
}

// The child may have left the family meanwhile.
static void TakeClass(const std::string& childId, const ClassCodeChild& place) {
    const auto child = Users().GetChildById(childId);
    if (!child || !ParseNumber(place.teacher.teacherID, child->teacherId)) return;
    child->teacherName = place.teacher.Name();
    child->childsClassCode = place.joinCode;
    Users().SaveUser();
    UserManager::UserUpdated();
}

static std::string PlainCode(std::string code) {
    std::erase_if(code, [](unsigned char c) { return !std::isalnum(c); });
    return LowerAscii(code);
}

// A server may refuse a code once its place is taken, also to the child who has got it although the answer
// was lost.
static std::optional<ClassCodeChild> KnownPlace(const std::string& childId, const std::string& code) {
    const auto child = Users().GetChildById(childId);
    if (!child || child->teacherId < 1 || PlainCode(child->childsClassCode) != PlainCode(code)) return {};
    return ClassCodeChild{.joinCode = child->childsClassCode, .teacher = {.nickname = child->teacherName}};
}

Task<QvApiResponse<ClassCodeChild>> AccountChanges::JoinClass(std::string childId, std::string code) {
    auto turn = co_await AwaitTurn(childId);
    auto place = co_await QvApi::CheckClassCode(childId, code);
    if (place.HasErrors()) {
        co_await BringAccount();
        if (const auto own = KnownPlace(childId, code)) co_return {{.status = ResponseStatus::Success}, own};
    }
    if (!place.Successful()) co_return place;
    if (!place.data) co_return {};
    const auto joining = co_await QvApi::UseClassCode(childId, code);
    const bool isClear = co_await Clarify(joining);
    if (joining.ContainsError(ResponseError::DoesNotExist)) co_await BringAccount(); // without the child
    const auto child = Users().GetChildById(childId);
    const bool isInClass = child && child->childsClassCode == place.data->joinCode;
    if (!joining.Successful() && !isInClass) {
        if (isClear && !joining.HasErrors()) co_return {}; // the sync has told that it failed, but not why
        place.data.reset();
        static_cast<QvApiOutcome&>(place) = joining;
        if (place.HasErrors()) place.status = ResponseStatus::Unknown; // the code itself is right
        co_return place;
    }
    TakeClass(childId, *place.data);
    turn = nullptr; // nothing waits for the sync
    co_await Users().SyncUserWithServer();
    co_return place;
}

// --- Another child ---

using NewChildren = std::vector<NewChild>;
static const GrownupKey<NewChildren> ChildrenToAdd{"ChildrenToAdd"};

// Whoever doesn't find a child among the others adds it once more: the same name means the same child.
static NewChildren::iterator Find(NewChildren& kept, const NewChild& child) {
    return std::ranges::find_if(kept, [&](const NewChild& other) {
        return other.childsGuid == child.childsGuid || IsSameName(other.name, child.name);
    });
}

static ChildHandle FindNamesake(const NewChild& child) {
    const auto& children = Users().Children();
    const auto found = std::ranges::find_if(
        children, [&](auto& other) { return IsSameName(other->childsName, child.name); });
    return found == children.end() ? ChildHandle() : ChildHandle(*found);
}

// The new child, if the family has her by now. Another device may have added her under another id.
static ChildHandle FindAdded(const NewChild& child) {
    const auto added = Users().GetChildById(child.childsGuid);
    return added || child.hasNamesake ? added : FindNamesake(child);
}

// Gives the child with the guid that the server may know.
static NewChild Keep(NewChild child) {
    NewChildren kept = ExtraUserData::Get(ChildrenToAdd);
    if (const auto known = Find(kept, child); known == kept.end()) {
        kept.push_back(child);
    } else {
        child.childsGuid = known->childsGuid;
        child.hasNamesake = known->hasNamesake;
        child.isSent |= known->isSent;
        *known = child;
    }
    ExtraUserData::Set(ChildrenToAdd, kept);
    Preferences::Save();
    return child;
}

static void KeepNoLonger(const NewChild& child) {
    NewChildren kept = ExtraUserData::Get(ChildrenToAdd);
    if (const auto known = Find(kept, child); known != kept.end()) kept.erase(known);
    ExtraUserData::Set(ChildrenToAdd, kept);
}

void AccountChanges::KeepNewChild(const NewChild& child) { Keep(child); }

static auto Ask(const NewChild& child, const std::string& classCode) {
    return QvApi::AddChild(child.avatarNumber, child.age, child.gender, child.name, classCode,
                           child.childsGuid);
}

bool AccountChanges::IsAboutClassCode(const QvApiOutcome& answer) {
    using enum ResponseError;
    return IsChangeRefused(answer) && !answer.ContainsError(ChildsName) && !answer.ContainsError(MaxChildren);
}

Task<QvApiResponse<ChildModel>> AccountChanges::AddChild(NewChild child) {
    const auto turn = co_await AwaitTurn(ListOfChildren);
    child = Keep(child);
    const bool isUpToDate = co_await Clarify(NoAnswer); // another device may have added her by now
    if (child.isSent && !isUpToDate) co_return {NoAnswer, {}};
    QvApiResponse<ChildModel> answer;
    std::vector<QvApiError> whyNotInClass;
    if (const auto known = FindAdded(child); !known) {
        child.isSent = true;
        Keep(child);
        const SameAccount account;
        answer = co_await Ask(child, child.classCode);
        if (!account) throw Cancelled();
        if (!child.classCode.empty() && IsAboutClassCode(answer)) {
            whyNotInClass = answer.errors;
            answer = co_await Ask(child, "");
            if (!account) throw Cancelled();
        }
        if (answer.data) {
            Users().AddChild(std::make_shared<ChildModel>(*answer.data));
            Users().SaveUser();
        } else
            co_await Clarify(answer.Successful() ? NoAnswer : answer);
    } else if (known->childsId != child.childsGuid && known->teacherId == 0 && !child.classCode.empty()) {
        const auto joining = co_await JoinClass(known->childsId, child.classCode);
        if (!joining.Successful() && joining.errors.empty()) co_return {NoAnswer, {}};
        whyNotInClass = joining.errors;
    }
    if (const auto added = FindAdded(child)) {
        answer.status = ResponseStatus::Success;
        answer.errors = whyNotInClass;
        answer.data = *added;
    }
    if (answer.data || IsChangeRefused(answer)) KeepNoLonger(child);
    co_return answer;
}

// --- After a sync ---

Task<> AccountChanges::FinishUnanswered() {
    // A child that is being added syncs, too, and must not begin anew by that.
    const auto isChildBeingAdded = [] { return !Queues()[ListOfChildren].underWay.expired(); };
    if (isChildBeingAdded()) co_return;
    auto turn = co_await AwaitTurn(Grownup);
    co_await LearnGrownup();
    turn = nullptr;
    if (isChildBeingAdded()) co_return;
    const SameAccount account;
    const NewChildren kept = ExtraUserData::Get(ChildrenToAdd);
    for (const NewChild& child : kept) {
        const auto answer = co_await AddChild(child);
        if (!account) co_return;
        const bool isRefused = answer.HasErrors() || !answer.errors.empty();
        if (isRefused && !answer.IsLoginRefused()) KeptChildRefused(child.name, answer);
    }
}
