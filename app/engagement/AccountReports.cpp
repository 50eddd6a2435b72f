#include "app/engagement/AccountReports.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/PushNotificationManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/UserManager.h"

void AccountReports::Initialize() {
    UserManager::ChildEquipped.Add(this, [] {
        AnalyticsManager::I().ChildProfileSwitched();
        UserManager& users = Users();
        if (!users.IsTeacher()) PushNotificationManager::UpdateChildTags(users.CurrentChild());
    });
    UserManager::LoggedIn.Add(this, [] { RemoteConfigManager::I().ShareUser(); });
    UserManager::LoggingOut.Add(this, [] {
        AnalyticsManager::I().RecordLogout();
        PushNotificationManager::Logout();
    });
    SaveDataMigrator::MigrationEventAdded.Add(this, [] {
        if (AnalyticsManager::I().AnalyticsManagerReady) RecordPendingMigrations();
    });
}

void AccountReports::RecordPendingMigrations() {
    for (auto& [from, to, childId] : std::exchange(SaveDataMigrator::PendingMigrationEvents(), {}))
        AnalyticsManager::I().RecordCurriculumVersionUpgrade(from, to, childId);
}
