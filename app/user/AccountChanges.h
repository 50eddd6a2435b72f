// AccountChanges: what a grown-up changes of the family. The member server is asked first; what it has taken
// is kept on this device too, also if the page that asked for it was left meanwhile.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // with so many, none can be added

    // Changes of the same thing go to the server one after another, so that the last one holds. A child goes
    // by its id. The next turn comes when the caller lets go of this one; if another family has signed in by
    // then, the caller is cancelled.
    static Task<Semaphore::Turn> Turn(std::string thing);
    static constexpr const char* Grownup = "grownup";       // the name, the address, the relation
    static constexpr const char* ListOfChildren = "family"; // who belongs to the family
    static bool AreUnderWay();                              // a logout may lose them

    // Takes over the name, gender, age and avatar.
    static Task<QvWebResponse> UpdateChild(ChildModel changed);
    static Task<QvApiResponse<EmptyResponse>> UpdateGrownup(std::string name, std::string email,
                                                            std::string relation);
    // After a lost answer to UpdateGrownup: what the server has by now counts. A sync doesn't tell it.
    static Task<> RecoverGrownup();
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // A code belongs to a place in a class, and the place to a teacher. The progress made there comes with
    // the next sync, which begins at once. Successful once the child is in the class; a refused code has the
    // server's reason.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    static std::string NameOf(const ClassCodeTeacher& teacher); // as children say it; may be empty
};
