#include "app/user/MemberRecords.h"

#include "engine/base/Text.h"

void ClassCodeTeacher::Fields(Archive& archive) {
    archive("teacher_id", teacherID);
    archive("first_name", firstName);
    archive("last_name", lastName);
    archive("nick_name", nickname);
}
std::string ClassCodeTeacher::Name() const {
    return std::string(Trim(nickname.empty() ? firstName + " " + lastName : nickname));
}

void ClassCodeChild::Fields(Archive& archive) {
    archive("user_id", userID);
    EACH_FIELD(archive, name);
    archive("join_code", joinCode);
    archive("teacher", teacher);
}

int SyncGuidResponse::UpgradeLegacyLessonNumberToNewIndex(int lessonNumber) {
    int index = lessonNumber;
    for (int firstAfterNewLesson : {10, 13, 31, 49})
        if (lessonNumber >= firstAfterNewLesson) ++index;
    return index;
}

void SyncGuidResponse::Fields(Archive& archive) {
    EACH_FIELD(archive, sync, grownupId, emailAddr, emailStatus, loginHash, cohortId, login, districtId,
               children, name, age, relation, unlockedGrownupGuidesMask, completedGrownupGuidesMask,
               teacherId, pin, loginType);
    archive("local-debugging-link", localDebuggingLink);
    archive("has-teacher", hasTeacher);
}
