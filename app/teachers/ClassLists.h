// ClassLists: a teacher's classes and students as somebody reads them. Schools leave names out, and give two
// classes the same.
#pragma once

#include "app/user/MemberRecords.h"

// Sorts the classes by name. Where two are called alike, their period or grade follows the name. A class that
// the server hasn't listed beside others, although it has students, gets a place without a name.
void ArrangeClasses(TeacherGetChildrenResponse& lists);

// Fills in {student}, who may have no name, and what ChildDataHelpers::InsertChildData knows.
std::string SayOfStudent(std::string_view text, const TeacherChild& student);
