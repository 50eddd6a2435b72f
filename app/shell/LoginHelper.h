// LoginHelper: makes the account in a login's reply the one on this device.
#pragma once

#include "app/user/MemberRecords.h"

struct LoginHelper {
    static void LogInGrownup(const GrownupLoginResponse& data);
    static void LogInTeacher(const TeacherLoginResponse& data, const std::string& pin);
    // Tells crash reports and push messages who is logged in.
    static void IntroduceUser();

private:
    static void Login(const SyncGuidResponse& login);
};
