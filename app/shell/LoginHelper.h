// LoginHelper: logs this device in to the account from a login reply.
#pragma once

#include "app/user/MemberRecords.h"

struct LoginHelper {
    static void LogInGrownup(const GrownupLoginResponse& data);
    static void LogInTeacher(const TeacherLoginResponse& data, const std::string& pin);
    // Tells the crash reporter and the push service who is logged in.
    static void IntroduceUser();

private:
    static void Login(const SyncGuidResponse& login);
};
