// AccountChanges: changes a grown-up makes to the family. Each sends one request with the whole form. Once
// the member server accepts it, the local account is updated and saved.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // no more can be added once a family has this many

    // `changed` has the child's new name, gender and avatar.
    static Task<QvWebResponse> UpdateChild(ChildModel changed);
    static Task<QvApiResponse<EmptyResponse>> UpdateGrownup(std::string name, std::string email,
                                                            std::string relation);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // Each code stands for one place in a teacher's class. Successful if the child got that place; the status
    // Error means that no open place has this code.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    // Adds a child, along with the class code entered for it. Successful once the child is in the family.
    static Task<QvApiResponse<ChildModel>> AddChild(ChildModel child);
};
