#include "app/user/AccountChanges.h"

#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"

Task<std::shared_ptr<void>> AccountChanges::Turn() {
    static std::weak_ptr<void> underWay;
    const std::string account = ExtraUserData::CurrentNamespace();
    co_await Until([] { return underWay.expired(); });
    if (ExtraUserData::CurrentNamespace() != account) throw Cancelled();
    const auto turn = std::make_shared<int>();
    underWay = turn;
    co_return turn;
}

Task<QvWebResponse> AccountChanges::UpdateChild(ChildModel changed) {
    const auto turn = co_await Turn();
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

Task<QvWebResponse> AccountChanges::ChangeEmail(std::string newEmail) {
    const auto turn = co_await Turn();
    const std::string account = ExtraUserData::CurrentNamespace();
    const QvWebResponse response = co_await QvApiManager::ChangeEmail(newEmail);
    if (response.Status == QvResponseStatus::Success && ExtraUserData::CurrentNamespace() == account) {
        Users().UpdateEmailAddress(newEmail);
        Users().SaveUser();
    }
    co_return response;
}

Task<QvApiResponse<ClassCodeChild>> AccountChanges::JoinClass(std::string childId, std::string code) {
    auto place = co_await QvApi::CheckClassCode(code);
    if (!place.Successful()) co_return place;
    const bool isJoined = place.data && (co_await QvApi::UseClassCode(childId, code)).Successful();
    if (isJoined)
        co_await Users().SyncUserWithServer();
    else
        place.status = ResponseStatus::Unknown;
    co_return place;
}

std::string AccountChanges::NameOf(const ClassCodeTeacher& teacher) {
    return std::string(
        Trim(teacher.nickname.empty() ? teacher.firstName + " " + teacher.lastName : teacher.nickname));
}
