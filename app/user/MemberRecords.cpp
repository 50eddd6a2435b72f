#include "app/user/MemberRecords.h"

#include "app/base/HelpersAndExtensions.h"

void TeacherSection::Fields(Archive& archive) {
    EACH_FIELD(archive, sectionName, sectionId, period, grade);
    HelpersAndExtensions::Shorten(sectionName);
}

void TeacherChild::Fields(Archive& archive) {
    EACH_FIELD(archive, sectionId, childsName, userId, avatarNumber, childsGender, childsAge, lastActivity,
               childsId, currentLessonIndex, currentTaskIndex);
    HelpersAndExtensions::Shorten(childsName);
}

void ClassCodeTeacher::Fields(Archive& archive) {
    static const FieldNames names("teacher_id, first_name, last_name, nick_name");
    archive.Each(names, teacherID, firstName, lastName, nickname);
    for (std::string* name : {&firstName, &lastName, &nickname}) HelpersAndExtensions::Shorten(*name);
}

void ClassCodeChild::Fields(Archive& archive) {
    static const FieldNames names("user_id, name, join_code, teacher");
    archive.Each(names, userID, name, joinCode, teacher);
    HelpersAndExtensions::Shorten(name);
}

int SyncGuidResponse::UpgradeLegacyLessonNumberToNewIndex(int lessonNumber) {
    int index = lessonNumber;
    for (int firstAfterNewLesson : {10, 13, 31, 49}) index += lessonNumber >= firstAfterNewLesson;
    return index;
}

void SyncGuidResponse::Fields(Archive& archive) {
    static const FieldNames names(
        "sync, local-debugging-link, grownupId, emailAddr, emailStatus, loginHash, cohortId, login, "
        "districtId, has-teacher, children, name, age, relation, unlockedGrownupGuidesMask, "
        "completedGrownupGuidesMask, teacherId, pin, loginType");
    archive.Each(names, sync, localDebuggingLink, grownupId, emailAddr, emailStatus, loginHash, cohortId,
                 login, districtId, hasTeacher, children, name, age, relation, unlockedGrownupGuidesMask,
                 completedGrownupGuidesMask, teacherId, pin, loginType);
}
