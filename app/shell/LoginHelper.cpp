#include "app/shell/LoginHelper.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/PushNotificationManager.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/services/CrashReporter.h"

void LoginHelper::LogInGrownup(const GrownupLoginResponse& data) {
    Login({.grownupId = data.grownupId,
           .emailAddr = data.email,
           .emailStatus = data.emailStatus,
           .loginHash = data.loginHash,
           .cohortId = data.cohortId,
           .districtId = data.districtId,
           .children = data.children,
           .name = data.name,
           .age = data.age,
           .relation = data.relation,
           .unlockedGrownupGuidesMask = data.unlockedGrownupGuides,
           .completedGrownupGuidesMask = data.completedGrownupGuides,
           .loginType = data.loginType});
}

void LoginHelper::LogInTeacher(const TeacherLoginResponse& data, const std::string& pin) {
    Login({.emailAddr = data.email,
           .emailStatus = data.emailStatus,
           .cohortId = data.cohortId,
           .teacherId = data.teacherId,
           .pin = pin,
           .loginType = data.loginType});
}

void LoginHelper::Login(const SyncGuidResponse& login) {
    TemporaryData().NeedsPinInTeacherAdmin = false;
    Users().LoginRemoteGrownup(login);
    IntroduceUser();
    const bool isDeeplinkLogin = TemporaryData().IsDeeplinkLoginForAnalytics;
    TemporaryData().IsDeeplinkLoginForAnalytics = false;
    AnalyticsManager::I().RecordNewLoginCompleted(login.teacherId > 0, isDeeplinkLogin);
    FtueEvents::LoginSuccessful();
}

void LoginHelper::IntroduceUser() {
    UserManager& users = Users();
    const GrownupModel& grownup = users.Grownup();
    const std::string id = std::to_string(grownup.GrownupId());
    CrashReporter::SetUser(id, grownup.emailAddr, grownup.grownupName);
    if (!users.IsTeacher()) PushNotificationManager::Login(id, grownup.emailAddr, users.CurrentChild());
}
