// Records in the member server's replies. Field names match its API. For emailStatus, loginType and
// cohortId, see GrownupModel.
#pragma once

#include "app/user/ChildModel.h"

struct EmptyResponse {
    void Fields(Archive&) {}
};

struct TeacherLoginResponse {
    std::string email, emailStatus;
    int teacherId = 0;
    std::string loginType;
    int cohortId = 0;
    FIELDS(email, emailStatus, teacherId, loginType, cohortId)
};

struct TeacherSection {
    std::string sectionName;
    int sectionId = 0;
    std::string period, grade;
    FIELDS(sectionName, sectionId, period, grade)
};

// A pupil. The userId never changes, but the childsId may: see UserManager::RecognizePupils.
struct TeacherChild {
    int sectionId = 0;
    std::string childsName;
    int userId = 0, avatarNumber = 0;
    std::string childsGender, childsAge;
    std::optional<int64_t> lastActivity; // in Unix seconds
    std::string childsId;
    int currentLessonIndex = 0;
    std::optional<int> currentTaskIndex;
    FIELDS(sectionId, childsName, userId, avatarNumber, childsGender, childsAge, lastActivity, childsId,
           currentLessonIndex, currentTaskIndex)
};

struct TeacherGetChildrenResponse {
    std::vector<TeacherSection> sections;
    std::vector<TeacherChild> children;
    std::optional<TeacherChild> activeChild;
    FIELDS(sections, children, activeChild)
};

struct OpenAppSyncResponse {
    std::optional<std::string> email; // "" if the family has none
    std::string emailStatus;
    ChildList children;
    int teacherId = 0;
    int unlockedGrownupGuides = 0, completedGrownupGuides = 0; // bit masks
    std::vector<SettingEntry> settings;
    FIELDS(email, emailStatus, children, teacherId, unlockedGrownupGuides, completedGrownupGuides, settings)
};

struct FtueSignupResponse {
    int grownupId = 0;
    std::string email, emailStatus, loginHash;
    int cohortId = 0;
    ChildList children;
    std::string loginType, name, age, relation;
    FIELDS(grownupId, email, emailStatus, loginHash, cohortId, children, loginType, name, age, relation)
};

struct GrownupLoginResponse {
    int grownupId = 0;
    std::string email, emailStatus, loginHash;
    int districtId = 0, cohortId = 0;
    ChildList children;
    std::string loginType, name, age, relation;
    int unlockedGrownupGuides = 0, completedGrownupGuides = 0; // bit masks
    std::vector<SettingEntry> settings;
    FIELDS(grownupId, email, emailStatus, loginHash, districtId, cohortId, children, loginType, name, age,
           relation, unlockedGrownupGuides, completedGrownupGuides, settings)
};

struct ClassCodeTeacher {
    std::string teacherID, firstName, lastName, nickname;
    std::string Name() const; // what children call the teacher; may be empty
    void Fields(Archive& archive);
};

struct ClassCodeChild {
    std::string userID, name, joinCode;
    ClassCodeTeacher teacher;
    void Fields(Archive& archive);
};

struct UseClassCodeResponse {
    std::string status;
    FIELDS(status)
};

// The result of any kind of login, in the form that UserManager expects. The app doesn't use sync,
// localDebuggingLink, login or hasTeacher.
struct SyncGuidResponse {
    std::string sync, localDebuggingLink;
    int grownupId = 0;
    std::string emailAddr, emailStatus, loginHash;
    int cohortId = 0;
    std::string login;
    int districtId = 0;
    bool hasTeacher = false;
    ChildList children;
    std::string name, age, relation;
    int unlockedGrownupGuidesMask = 0, completedGrownupGuidesMask = 0;
    int teacherId = 0;
    std::string pin, loginType;

    // The current index of a lesson, given its number before others were inserted.
    static int UpgradeLegacyLessonNumberToNewIndex(int lessonNumber);
    void Fields(Archive& archive);
};
