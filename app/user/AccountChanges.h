// AccountChanges: what a grown-up changes of the family. The member server is asked first; what it has taken
// is kept on this device too, also if the page that asked for it was left meanwhile.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // with so many, none can be added

    // Changes go to the server one after another, so that the last one holds. The next turn comes when the
    // caller lets go of this one; if another family has signed in by then, the caller is cancelled.
    static Task<std::shared_ptr<void>> Turn();

    // Takes over the name, gender, age and avatar.
    static Task<QvWebResponse> UpdateChild(ChildModel changed);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // A code belongs to a place in a class, and the place to a teacher, whom the sync brings. Successful once
    // the child is in the class; a refused code has the server's reason.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    static std::string NameOf(const ClassCodeTeacher& teacher); // as children say it; may be empty
};
