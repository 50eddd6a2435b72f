// GrownupModel: a parent's or teacher's account with its children, as stored in the user file.
#pragma once

#include "app/base/TaskType.h"
#include "app/user/ChildModel.h"

#include <set>

using GuideSet = std::set<GrownupGuideTaskType>;

class GrownupModel {
public:
    static constexpr int MaximumCohortID = 12;
    static constexpr const char* ValidEmailStatus = "valid";
    static constexpr const char* InvalidEmailStatus = "invalid"; // an email has bounced
    static constexpr const char* UnknownEmailStatus = "unknown";
    // Relationships to the child. Onboarding offers all but Guardian.
    static constexpr const char *Mom = "Mom", *Dad = "Dad", *Grandparent = "Grandparent",
                                *Guardian = "Guardian", *Teacher = "Teacher", *Other = "Other";

    // A new account with one child, not yet known to any server.
    static GrownupModel New();

    // The account's id on the server: the teacher id for teachers, -1 if it was never registered there.
    int GrownupId() const { return teacherId >= 1 ? teacherId : grownupId; }
    void SetGrownupId(int id) { grownupId = id; }

    std::string grownupGuid; // generated on this device, before the account has an id
    std::string emailAddr, emailStatus;
    std::string loginHash, pin; // credentials: never logged, and sealed in the user file
    int cohortId = 0; // decides which version of onboarding the family sees; see RemoteConfigManager
    ChildList children;
    std::string currentChildId;
    std::string grownupName, grownupAge, grownupRelation;
    int teacherId = 0; // at least 1 for teachers
    std::string teacherName;
    std::string loginType; // as sent by the server; the app doesn't use it
    int districtId = 0;

    // Guides for grown-ups. In a mask, bit n stands for the guide with value n.
    GuideSet UnlockedGrownupGuides, CompletedGrownupGuides;
    int UnlockedGrownupGuidesMask() const { return MaskOf(UnlockedGrownupGuides); }
    int CompletedGrownupGuidesMask() const { return MaskOf(CompletedGrownupGuides); }
    void SetUnlockedGrownupGuidesMask(int mask) { UnlockedGrownupGuides = GuidesOf(mask); }
    void SetCompletedGrownupGuidesMask(int mask) { CompletedGrownupGuides = GuidesOf(mask); }

    // Whether the server knows the account only by this device or the login hash.
    bool IsDeviceAccount() const { return emailAddr.empty() && !loginHash.empty(); }
    bool HasBouncedEmail() const;
    ChildHandle GetChild(const std::string& childId) const; // logs an error if there is none
    bool IsSignupComplete() const;
    bool IsSignupCompleteTeacher() const { return teacherId >= 1 && !emailAddr.empty(); }

    std::string ToString() const; // for logging and detecting changes; omits credentials
    void Fields(Archive& archive);

private:
    static int MaskOf(const GuideSet& guides);
    static GuideSet GuidesOf(int mask);

    int grownupId = 0; // New sets it to -1
};
