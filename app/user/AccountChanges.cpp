#include "app/user/AccountChanges.h"

#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"

Task<QvWebResponse> AccountChanges::UpdateChild(ChildModel changed) {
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
