// AccountChanges: what a grown-up changes of the family. The member server is asked first; what it has taken
// is kept on this device too, also if the page that asked for it was left meanwhile.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

// What a grown-up has edited. With it goes all else as the server has it when the change's turn has come.
struct ChildChange {
    std::optional<std::string> name, gender;
    std::optional<int> avatarNumber;
};
struct GrownupChange {
    std::optional<std::string> name, email, relation;
};

// Changes of one child go to the server one after another, so that the last one holds; so do those of the
// grown-up. If another family has signed in before it is their turn, the caller is cancelled.
struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // with so many, none can be added

    static bool AreUnderWay(); // of this account: a logout may lose them
    // Held by whoever takes a child out of the family: the next one waits until it is let go.
    static Task<Semaphore::Turn> AwaitTurnToRemoveChild();

    static Task<QvWebResponse> UpdateChild(std::string childId, ChildChange change);
    static Task<QvApiResponse<EmptyResponse>> UpdateGrownup(GrownupChange change);
    // After a lost answer to UpdateGrownup: what the server has by now counts. A sync doesn't tell it.
    static Task<> RecoverGrownup();
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // A code belongs to a place in a class, and the place to a teacher. The progress made there comes with
    // the next sync, which begins at once. Successful once the child is in the class; a refused code has the
    // server's reason.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    static std::string NameOf(const ClassCodeTeacher& teacher); // as children say it; may be empty
};
