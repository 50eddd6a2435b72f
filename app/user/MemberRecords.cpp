#include "app/user/MemberRecords.h"

void ClassCodeTeacher::Fields(Archive& archive) {
    static const FieldNames names("teacher_id, first_name, last_name, nick_name");
    archive.Each(names, teacherID, firstName, lastName, nickname);
}

void ClassCodeChild::Fields(Archive& archive) {
    static const FieldNames names("user_id, name, join_code, teacher");
    archive.Each(names, userID, name, joinCode, teacher);
}
