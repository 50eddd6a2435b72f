#include "app/user/AccountChanges.h"

#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "app/user/WebUtils.h"
#include "engine/base/Text.h"

#include <algorithm>

struct Queue {
    Semaphore oneByOne;
    std::weak_ptr<void> underWay;
};
static std::map<std::string, std::map<std::string, Queue>> queues; // by account, and by what is changed

static constexpr const char* Grownup = "grownup";       // the name, the address, the relation
static constexpr const char* ListOfChildren = "family"; // who belongs to the family

// A child goes by its id.
static Task<Semaphore::Turn> AwaitTurn(std::string changed) {
    const std::string account = ExtraUserData::CurrentNamespace();
    Queue& queue = queues[account][changed];
    auto turn = co_await queue.oneByOne.Enter();
    if (ExtraUserData::CurrentNamespace() != account) throw Cancelled();
    queue.underWay = turn;
    co_return turn;
}

bool AccountChanges::AreUnderWay() {
    return std::ranges::any_of(queues[ExtraUserData::CurrentNamespace()],
                               [](auto& queue) { return !queue.second.underWay.expired(); });
}

Task<Semaphore::Turn> AccountChanges::AwaitTurnToRemoveChild() { return AwaitTurn(ListOfChildren); }

// Seconds to ask for the account, and then to send the change. Together they last no longer than one request
// elsewhere, since a form waits for them.
static constexpr double LimitToAsk = 10, LimitToSend = WebUtils::kDefaultJsonTimeout - LimitToAsk;

// The account as the server has it: another device may have changed it since the last sync. Without an answer
// nothing is sent, since each change sends the other values, too, and would bring back old ones.
static Task<std::optional<OpenAppSyncResponse>> AskForAccount() {
    const std::string account = ExtraUserData::CurrentNamespace();
    const auto answer = Users().AskForAccount();
    co_await Wait{.milliseconds = LimitToAsk * 1000, .until = [answer] { return answer.IsOver(); }};
    if (ExtraUserData::CurrentNamespace() != account) throw Cancelled();
    co_return answer.IsDone() ? answer.Result() : std::nullopt;
}

// --- The grown-up ---

Task<QvApiResponse<EmptyResponse>> AccountChanges::UpdateGrownup(GrownupChange change) {
    const auto turn = co_await AwaitTurn(Grownup);
    if (!change.email) { // but it is sent each time
        const auto onServer = co_await AskForAccount();
        if (!onServer) co_return {{.status = ResponseStatus::ConnectionError}, {}};
        change.email = onServer->email;
    }
    const std::string account = ExtraUserData::CurrentNamespace();
    GrownupModel& grownup = Users().Grownup();
    const std::string emailBefore = grownup.emailAddr, email = change.email.value_or(emailBefore);
    const bool wasUncertain = ExtraUserData::Get(DataKeys::IsGrownupUncertain);
    ExtraUserData::Set(DataKeys::IsGrownupUncertain, true); // first: the app may be ended amid the request
    const auto response = co_await QvApi::UpdateGrownupProfile(change.name.value_or(""), email,
                                                               change.relation.value_or(""), LimitToSend);
    if (ExtraUserData::CurrentNamespace() != account) co_return response;
    // An answer says nothing about an earlier change whose own answer was lost.
    const bool isAnswered = response.Successful() || response.HasErrors();
    if (isAnswered && !wasUncertain) ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    if (!response.Successful()) co_return response;
    if (change.name) grownup.grownupName = *change.name;
    if (change.relation) grownup.grownupRelation = *change.relation;
    // Otherwise a sync was quicker, and has brought the address that the server has by now. Only a sync takes
    // an address away.
    if (grownup.emailAddr == emailBefore && email != emailBefore && !email.empty())
        Users().UpdateEmailAddress(email);
    Users().SaveUser();
    co_return response;
}

Task<> AccountChanges::RecoverGrownup() {
    const auto turn = co_await AwaitTurn(Grownup);
    GrownupModel& grownup = Users().Grownup();
    if (!ExtraUserData::Get(DataKeys::IsGrownupUncertain) || grownup.loginHash.empty()) co_return;
    const auto login = co_await UserManager::LogInByHash(grownup.loginHash);
    if (!login.Successful() || login.data->grownupId != grownup.GrownupId()) co_return;
    ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    grownup.grownupName = login.data->name;
    grownup.grownupRelation = login.data->relation;
    Users().SaveUser();
    UserManager::UserUpdated();
}

Task<QvWebResponse> AccountChanges::ChangeEmail(std::string newEmail) {
    const auto turn = co_await AwaitTurn(Grownup);
    const std::string account = ExtraUserData::CurrentNamespace();
    const QvWebResponse response = co_await QvApiManager::ChangeEmail(newEmail);
    if (response.Status == QvResponseStatus::Success && ExtraUserData::CurrentNamespace() == account) {
        Users().UpdateEmailAddress(newEmail);
        Users().SaveUser();
    }
    co_return response;
}

// --- A child ---

static void Apply(const ChildChange& change, ChildModel& child) {
    if (change.name) child.childsName = *change.name;
    if (change.gender) child.childsGender = *change.gender;
    if (change.avatarNumber) child.avatarNumber = *change.avatarNumber;
}

// Adds what nobody has edited here, as the server has it.
static void Complete(ChildChange& change, const ChildModel& onServer, const ChildModel& here) {
    if (!change.gender && !onServer.childsGender.empty()) change.gender = onServer.childsGender;
    if (here.HasOwnName() && !onServer.HasOwnName()) return; // it has missed the name and the avatar
    if (!change.name && !onServer.childsName.empty()) change.name = onServer.childsName;
    if (!change.avatarNumber) change.avatarNumber = onServer.avatarNumber;
}

static bool IsSameProfile(const ChildModel& a, const ChildModel& b) {
    return a.childsName == b.childsName && a.childsGender == b.childsGender &&
           a.avatarNumber == b.avatarNumber;
}

Task<QvWebResponse> AccountChanges::UpdateChild(std::string childId, ChildChange change) {
    const auto turn = co_await AwaitTurn(childId);
    const auto account = co_await AskForAccount();
    if (!account) co_return {.Status = QvResponseStatus::ConnectionOrServerError};
    auto child = Users().GetChildById(childId);
    if (!child) co_return {.Status = QvResponseStatus::InvalidChildId}; // has left the family meanwhile
    for (auto& onServer : account->children)
        if (onServer->childsId == childId) Complete(change, *onServer, *child);
    const ChildModel before = *child;
    ChildModel changed = before;
    Apply(change, changed);
    const QvWebResponse response = co_await QvApiManager::UpdateChild(changed, LimitToSend);
    child = Users().GetChildById(childId);
    if (response.Status != QvResponseStatus::Success || !child) co_return response;
    // Otherwise a sync was quicker, and has brought the child as the server has it by now.
    if (IsSameProfile(*child, before)) Apply(change, *child);
    Users().SaveUser();
    UserManager::UserUpdated();
    co_return response;
}

// The child may have left the family meanwhile.
static void TakeClass(const std::string& childId, const ClassCodeChild& place) {
    const auto child = Users().GetChildById(childId);
    if (!child || !ParseNumber(place.teacher.teacherID, child->teacherId)) return;
    child->teacherName = AccountChanges::NameOf(place.teacher);
    child->childsClassCode = place.joinCode;
    Users().SaveUser();
    UserManager::UserUpdated();
}

Task<QvApiResponse<ClassCodeChild>> AccountChanges::JoinClass(std::string childId, std::string code) {
    auto turn = co_await AwaitTurn(childId);
    auto place = co_await QvApi::CheckClassCode(code);
    if (!place.Successful()) co_return place;
    if (!place.data || !(co_await QvApi::UseClassCode(childId, code)).Successful()) {
        place.status = ResponseStatus::Unknown;
        co_return place;
    }
    TakeClass(childId, *place.data);
    turn = nullptr; // nothing waits for the sync
    co_await Users().SyncUserWithServer();
    co_return place;
}

std::string AccountChanges::NameOf(const ClassCodeTeacher& teacher) {
    return std::string(
        Trim(teacher.nickname.empty() ? teacher.firstName + " " + teacher.lastName : teacher.nickname));
}
