#include "app/user/AccountChanges.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"

#include <algorithm>

struct Queue {
    Semaphore oneByOne;
    std::weak_ptr<void> underWay;
};
static std::map<std::string, Queue> queues; // by what is changed

Task<Semaphore::Turn> AccountChanges::Turn(std::string thing) {
    const std::string account = ExtraUserData::CurrentNamespace();
    Queue& queue = queues[thing];
    auto turn = co_await queue.oneByOne.Enter();
    if (ExtraUserData::CurrentNamespace() != account) throw Cancelled();
    queue.underWay = turn;
    co_return turn;
}

bool AccountChanges::AreUnderWay() {
    return std::ranges::any_of(queues, [](auto& queue) { return !queue.second.underWay.expired(); });
}

// --- The grown-up ---

Task<QvApiResponse<EmptyResponse>> AccountChanges::UpdateGrownup(std::string name, std::string email,
                                                                 std::string relation) {
    const auto turn = co_await Turn(Grownup);
    const std::string account = ExtraUserData::CurrentNamespace();
    ExtraUserData::Set(DataKeys::IsGrownupUncertain, true); // first: the app may be ended amid the request
    Preferences::Save();
    const auto response = co_await QvApi::UpdateGrownupProfile(name, email, relation);
    if (ExtraUserData::CurrentNamespace() != account) co_return response;
    if (response.Successful() || response.HasErrors()) ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    if (!response.Successful()) co_return response;
    GrownupModel& grownup = Users().Grownup();
    grownup.grownupName = name;
    grownup.grownupRelation = relation;
    if (grownup.emailAddr != email) Users().UpdateEmailAddress(email);
    Users().SaveUser();
    co_return response;
}

Task<> AccountChanges::RecoverGrownup() {
    const auto turn = co_await Turn(Grownup);
    GrownupModel& grownup = Users().Grownup();
    if (!ExtraUserData::Get(DataKeys::IsGrownupUncertain) || grownup.loginHash.empty()) co_return;
    const auto login = co_await UserManager::LogInByHash(grownup.loginHash);
    if (!login.Successful() || login.data->grownupId != grownup.GrownupId()) co_return;
    ExtraUserData::Delete(DataKeys::IsGrownupUncertain);
    grownup.grownupName = login.data->name;
    HelpersAndExtensions::Shorten(grownup.grownupName);
    grownup.grownupRelation = login.data->relation;
    Users().SaveUser();
    UserManager::UserUpdated();
}

Task<QvWebResponse> AccountChanges::ChangeEmail(std::string newEmail) {
    const auto turn = co_await Turn(Grownup);
    const std::string account = ExtraUserData::CurrentNamespace();
    const QvWebResponse response = co_await QvApiManager::ChangeEmail(newEmail);
    if (response.Status == QvResponseStatus::Success && ExtraUserData::CurrentNamespace() == account) {
        Users().UpdateEmailAddress(newEmail);
        Users().SaveUser();
    }
    co_return response;
}

// --- A child ---

Task<QvWebResponse> AccountChanges::UpdateChild(ChildModel changed) {
    const auto turn = co_await Turn(changed.childsId);
    const QvWebResponse response = co_await QvApiManager::UpdateChild(changed);
    const auto child = Users().GetChildById(changed.childsId);
    if (response.Status != QvResponseStatus::Success || !child) co_return response;
    child->childsName = changed.childsName;
    child->childsGender = changed.childsGender;
    child->childsAge = changed.childsAge;
    child->avatarNumber = changed.avatarNumber;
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
    auto turn = co_await Turn(childId);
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
