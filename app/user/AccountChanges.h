// AccountChanges: what a grown-up changes of the family. The member server is asked first; what it has taken
// is kept on this device too, also if the page that asked for it was left meanwhile.
//
// An answer that gets lost is no refusal: the server may have done what it was asked. A sync then brings the
// account as it is, and the change is successful if the account has it.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiManager.h"
#include "app/user/QvApiResponse.h"

class GrownupModel;

// What a grown-up has touched, whatever this device believes to know. With it goes all else as the server has
// it when the change's turn has come.
struct ChildChange {
    std::optional<std::string> name, gender;
    std::optional<int> avatarNumber;

    static ChildChange Of(const ChildModel& child) {
        return {child.childsName, child.childsGender, child.avatarNumber};
    }
    ChildChange With(const ChildChange& later) const;
    ChildChange Without(const ChildChange& other) const; // the values in which they differ
    // What is still to be changed: nothing that has got another value since.
    ChildChange Since(const ChildChange& then, const ChildChange& now) const;
    bool Has(const ChildChange& change) const { return With(change) == *this; }
    bool operator==(const ChildChange&) const = default;
};
struct GrownupChange {
    std::optional<std::string> name, email, relation;

    static GrownupChange Of(const GrownupModel& grownup);
    GrownupChange With(const GrownupChange& later) const;
    GrownupChange Without(const GrownupChange& other) const;
    GrownupChange Since(const GrownupChange& then, const GrownupChange& now) const;
    bool Has(const GrownupChange& change) const { return With(change) == *this; }
    bool operator==(const GrownupChange&) const = default;
};

struct NewChild {
    std::string childsGuid, name, age, gender, classCode;
    int avatarNumber = 0;
    bool isSent = false;      // the server may know it
    bool hasNamesake = false; // among the children whom the grown-up saw
    FIELDS(childsGuid, name, age, gender, classCode, avatarNumber, isSent, hasNamesake)
};

// Changes of one child go to the server one after another, so that the last one holds; so do those of the
// grown-up. If another family has signed in before it is their turn, or the server has ended the login, the
// caller is cancelled.
struct AccountChanges {
    static constexpr size_t ChildLimit = 3; // with so many, none can be added

    static bool AreUnderWay();    // of this account: a logout may lose them
    static bool IsEmailCertain(); // false while the server may have another one than this device
    // As they will be once all that is on its way has been saved. A form that is opened again begins so.
    static ChildChange Latest(const ChildModel& child);
    static GrownupChange LatestGrownup();

    static Task<QvWebResponse> UpdateChild(std::string childId, ChildChange change);
    static Task<QvApiResponse<EmptyResponse>> UpdateGrownup(GrownupChange change);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    // A code belongs to a place in a class, and the place to a teacher. The progress made there comes with
    // the next sync, which begins at once. Successful once the child is in the class. The errors hold the
    // server's reason against it; with the status Error there is no place for that code.
    static Task<QvApiResponse<ClassCodeChild>> JoinClass(std::string childId, std::string code);
    // Whether a child was refused for its class code, and may be taken without one.
    static bool IsAboutClassCode(const QvApiOutcome& answer);

    // A new child, of whom onboarding has said already that the profile is there. It is kept until the server
    // has it or refuses it: each sync sends it, also after a restart. If the family has a child of that name
    // by then, another device has added her.
    static void KeepNewChild(const NewChild& child);
    // If the server refuses the child's class code, the child is added without it: the answer is successful,
    // and its errors tell about the class.
    static Task<QvApiResponse<ChildModel>> AddChild(NewChild child);
    // Held by whoever takes a child out of the family: the next one waits until it is let go.
    static Task<Semaphore::Turn> AwaitTurnToRemoveChild();

    // After an answer that leaves open what is so: none at all, or that the server doesn't know the login. A
    // sync brings the account, or ends the login. False if it is still open; any other answer is clear.
    static Task<bool> Clarify(QvApiOutcome answer);

    // --- After a sync ---

    // The server has missed what this device knows of the child. The sync has just told all else.
    static Task<> RepeatChild(std::string childId);
    // Learns the grown-up's name if the answer to its change got lost, and adds the children that are kept.
    static Task<> FinishUnanswered();
    // The child's name, and the answer of AddChild: the child or its class code was refused.
    static inline Event<std::string, QvApiOutcome> KeptChildRefused;
};
