// AccountChanges: what a grown-up changes of the family. Each change is one request with all that its form
// holds. Once the member server has taken it, the account changes here too, and is saved.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // with so many, none can be added

    // The child with the name, the gender and the avatar that it shall have.
    static Task<QvWebResponse> UpdateChild(ChildModel changed);
    static Task<QvApiResponse<EmptyResponse>> UpdateGrownup(std::string name, std::string email,
                                                            std::string relation);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // A code belongs to a place in a class, and the place to a teacher. Successful once the child is there;
    // with the status Error there is no place for that code.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    // Another one, with the class code that was typed for it. Successful once the family has the child.
    static Task<QvApiResponse<ChildModel>> AddChild(ChildModel child);
};
