// GrownupModel: the account of a parent or teacher with its children, as the user file holds it.
#pragma once

#include "app/base/TaskType.h"
#include "app/user/ChildModel.h"

#include <set>

using GuideSet = std::set<GrownupGuideTaskType>;

class GrownupModel {
public:
    static constexpr int MaximumCohortID = 12;
    static constexpr const char* ValidEmailStatus = "valid";
    static constexpr const char* InvalidEmailStatus = "invalid"; // a mail has come back
    static constexpr const char* UnknownEmailStatus = "unknown";
    // Relations to the child. Onboarding asks for all but the guardian.
    static constexpr const char *Mom = "Mom", *Dad = "Dad", *Grandparent = "Grandparent",
                                *Guardian = "Guardian", *Teacher = "Teacher", *Other = "Other";

    // A new account with one child, which no server knows yet.
    static GrownupModel New();

    // The teacher's id for a teacher; -1: never registered on the server.
    int GrownupId() const { return teacherId >= 1 ? teacherId : grownupId; }
    void SetGrownupId(int id) { grownupId = id; }

    std::string grownupGuid; // made by this device
    std::string emailAddr, emailStatus;
    std::string loginHash, pin; // credentials: never logged, and sealed in the user file
    int cohortId = 0;
    ChildList children;
    std::string currentChildId;
    std::string grownupName, grownupAge, grownupRelation;
    int teacherId = 0; // 1 or more: a teacher
    std::string teacherName;
    std::string loginType;
    int districtId = 0;

    // Guides for grown-ups. A mask has bit n for the guide with value n.
    GuideSet UnlockedGrownupGuides, CompletedGrownupGuides;
    int UnlockedGrownupGuidesMask() const { return MaskOf(UnlockedGrownupGuides); }
    int CompletedGrownupGuidesMask() const { return MaskOf(CompletedGrownupGuides); }
    void SetUnlockedGrownupGuidesMask(int mask) { UnlockedGrownupGuides = GuidesOf(mask); }
    void SetCompletedGrownupGuidesMask(int mask) { CompletedGrownupGuides = GuidesOf(mask); }

    // Known to the server by this device or the login hash alone.
    bool IsDeviceAccount() const { return emailAddr.empty() && !loginHash.empty(); }
    bool HasBouncedEmail() const;
    ChildHandle GetChild(const std::string& childId) const; // or none, which is an error in the log
    bool IsSignupComplete() const;
    bool IsSignupCompleteTeacher() const { return teacherId >= 1 && !emailAddr.empty(); }

    std::string ToString() const; // for logs, and to notice changes; without credentials
    void Fields(Archive& archive);

private:
    static int MaskOf(const GuideSet& guides);
    static GuideSet GuidesOf(int mask);

    int grownupId = 0;
};
