#include "app/user/AccountChanges.h"

#include "app/user/QvApi.h"
#include "app/user/SignedInAccount.h"
#include "app/user/UserManager.h"

Task<QvWebResponse> AccountChanges::UpdateChild(ChildModel changed) {
    const QvWebResponse response = co_await QvApiManager::UpdateChild(changed);
    const auto child = Users().GetChildById(changed.childsId); // null if she has left the family meanwhile
    if (response.Status != QvResponseStatus::Success || !child) co_return response;
    child->childsName = changed.childsName;
    child->childsGender = changed.childsGender;
    child->avatarNumber = changed.avatarNumber;
    Users().SaveUser();
    UserManager::UserUpdated();
    co_return response;
}

Task<QvApiResponse<EmptyResponse>> AccountChanges::UpdateGrownup(std::string name, std::string email,
                                                                 std::string relation) {
    const SignedInAccount accountBefore;
    const auto response = co_await QvApi::UpdateGrownupProfile(name, email, relation);
    if (!response.Successful() || !accountBefore.IsStillSignedIn()) co_return response;
    GrownupModel& grownup = Users().Grownup();
    grownup.grownupName = name;
    grownup.grownupRelation = relation;
    if (email != grownup.emailAddr) Users().UpdateEmailAddress(email);
    Users().SaveUser();
    co_return response;
}

Task<QvWebResponse> AccountChanges::ChangeEmail(std::string newEmail) {
    const SignedInAccount accountBefore;
    const QvWebResponse response = co_await QvApiManager::ChangeEmail(newEmail);
    if (response.Status != QvResponseStatus::Success || !accountBefore.IsStillSignedIn()) co_return response;
    Users().UpdateEmailAddress(newEmail);
    Users().SaveUser();
    co_return response;
}

// Waits up to 5 s for a sync: a request may have worked even if its response was lost.
static Task<> SyncAccount() {
    const auto sync = Users().SyncUserWithServer();
    co_await Wait{.milliseconds = 5000, .until = [sync] { return sync.IsOver(); }};
}

Task<QvApiResponse<ClassCodeChild>> AccountChanges::JoinClass(std::string childId, std::string code) {
    const auto classOfCode = co_await QvApi::CheckClassCode(code);
    if (!classOfCode.Successful() || !classOfCode.data) co_return classOfCode;
    const auto joining = co_await QvApi::UseClassCode(childId, code);
    co_await SyncAccount(); // updates the child's class
    const auto child = Users().GetChildById(childId);
    // The child may have joined the class even if the server's reply was lost.
    const bool isInClass = child && child->childsClassCode == classOfCode.data->joinCode;
    if (joining.Successful() || isInClass) co_return classOfCode;
    QvApiResponse<ClassCodeChild> failure;
    failure.status = ResponseStatus::Unknown; // the status Error would mean that the code is wrong
    co_return failure;
}

Task<QvApiResponse<ChildModel>> AccountChanges::AddChild(ChildModel child) {
    const SignedInAccount accountBefore;
    const std::string childsGuid = NewGuid();
    auto response = co_await QvApi::AddChild(child.avatarNumber, child.childsAge, child.childsGender,
                                             child.childsName, child.childsClassCode, childsGuid);
    if (response.data && accountBefore.IsStillSignedIn()) {
        Users().AddChild(std::make_shared<ChildModel>(*response.data));
        Users().SaveUser();
    }
    if (response.status != ResponseStatus::ConnectionError) co_return response;
    co_await SyncAccount(); // the server may have added the child even if its reply was lost
    if (const auto added = Users().GetChildById(childsGuid)) {
        response.status = ResponseStatus::Success;
        response.data = *added;
    }
    co_return response;
}
