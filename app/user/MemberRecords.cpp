#include "app/user/MemberRecords.h"

void ClassCodeTeacher::Fields(Archive& archive) {
    static const FieldNames names("teacher_id, first_name, last_name, nick_name");
    archive.Each(names, teacherID, firstName, lastName, nickname);
}

void ClassCodeChild::Fields(Archive& archive) {
    static const FieldNames names("user_id, name, join_code, teacher");
    archive.Each(names, userID, name, joinCode, teacher);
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
