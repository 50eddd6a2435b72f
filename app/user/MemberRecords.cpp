#include "app/user/MemberRecords.h"

#include "app/user/Names.h"
#include "engine/base/Text.h"

void TeacherSection::Fields(Archive& archive) {
    EACH_FIELD(archive, sectionName, sectionId, period, grade);
    TidyName(sectionName);
}

void TeacherChild::Fields(Archive& archive) {
    EACH_FIELD(archive, sectionId, childsName, userId, avatarNumber, childsGender, childsAge, lastActivity,
               childsId, currentLessonIndex, currentTaskIndex);
    TidyName(childsName);
}

void FtueSignupResponse::Fields(Archive& archive) {
    EACH_FIELD(archive, grownupId, email, emailStatus, loginHash, cohortId, children, loginType, name, age,
               relation);
    TidyName(name);
}

void GrownupLoginResponse::Fields(Archive& archive) {
    EACH_FIELD(archive, grownupId, email, emailStatus, loginHash, districtId, cohortId, children, loginType,
               name, age, relation, unlockedGrownupGuides, completedGrownupGuides, settings);
    TidyName(name);
}

void ClassCodeTeacher::Fields(Archive& archive) {
    archive("teacher_id", teacherID);
    archive("first_name", firstName);
    archive("last_name", lastName);
    archive("nick_name", nickname);
    for (std::string* name : {&firstName, &lastName, &nickname}) TidyName(*name);
}
std::string ClassCodeTeacher::Name() const {
    return std::string(Trim(nickname.empty() ? firstName + " " + lastName : nickname));
}

void ClassCodeChild::Fields(Archive& archive) {
    archive("user_id", userID);
    EACH_FIELD(archive, name);
    archive("join_code", joinCode);
    archive("teacher", teacher);
    TidyName(name);
}

int SyncGuidResponse::UpgradeLegacyLessonNumberToNewIndex(int lessonNumber) {
    int index = lessonNumber;
    for (int firstAfterNewLesson : {10, 13, 31, 49}) index += lessonNumber >= firstAfterNewLesson;
    return index;
}

void SyncGuidResponse::Fields(Archive& archive) {
    EACH_FIELD(archive, sync, grownupId, emailAddr, emailStatus, loginHash, cohortId, login, districtId,
               children, name, age, relation, unlockedGrownupGuidesMask, completedGrownupGuidesMask,
               teacherId, pin, loginType);
    archive("local-debugging-link", localDebuggingLink);
    archive("has-teacher", hasTeacher);
}
