#include "app/engagement/AttributionManager.h"
#include "app/engagement/CrashReporterInitializer.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/services/CrashReporter.h"
#include "engine/services/RemoteSettings.h"
#include "engine/store/Secrets.h"
#include "tests/app/user/FamilyTest.h"

using testing::Contains;
using testing::HasSubstr;

class EngagementTest : public FamilyTest {
protected:
    // Restarts the app with these settings.
    static RemoteConfigManager& With(const std::string& settings) {
        MainLoop::Close();
        Files::Write(Files::DataFolder() / "RemoteSettings.json", settings);
        return RemoteConfigManager::I();
    }
};

TEST_F(EngagementTest, FamiliesAreSplitByTheirCohort) {
    const struct {
        const char* share;
        bool isSecondInB, isThirdInB;
    } cases[] = {{"0.05", false, false}, {"0.06", true, false}, {"0.7", true, false}, {"0.95", true, true}};
    for (auto& one : cases) {
        auto& config = With(fmt::format(
            R"({{"Dev_PercentageAbUsersDirectedToB": {}, "Dev_FtueVersionA": 3, "Dev_FtueVersionB": 4}})",
            one.share));
        EXPECT_EQ(config.IsInAbGroupB(2), one.isSecondInB) << one.share;
        EXPECT_EQ(config.IsInAbGroupB(3), one.isThirdInB) << one.share;
        EXPECT_EQ(config.GetAbVersionForCohortId(3), one.isThirdInB ? 4 : 3) << one.share;
    }
}

TEST_F(EngagementTest, SettingsHaveDefaultsForWhateverGoesWrong) {
    EXPECT_TRUE(With(R"({"Dev_PhysicalBooksUiEnabled": true})").IsPhysicalBooksUiEnabled());
    Device::isDevelopmentBuild = false; // release builds have separate settings
    EXPECT_FALSE(With(R"({"Dev_PhysicalBooksUiEnabled": true})").IsPhysicalBooksUiEnabled());
    EXPECT_TRUE(RemoteConfigManager::I().HasFetchedRemoteConfigData());

    EXPECT_FALSE(With(R"({"PhysicalBooksUiEnabled": "yes"})").IsPhysicalBooksUiEnabled());
    EXPECT_THAT(log, Contains(HasSubstr("Failed to get remote config value for PhysicalBooksUiEnabled: ")));

    EXPECT_EQ(With("{broken").GetPercentageOfAbUsersToSendToB(), 0.5);
    EXPECT_FALSE(RemoteConfigManager::I().HasFetchedRemoteConfigData());

    MainLoop::Close();
    RemoteSettings::simulatedStatus = RemoteSettings::Status::Unavailable;
    std::vector<bool> heard;
    HandlerId listening =
        RemoteConfigManager::RemoteConfigInitialized.Add([&](bool on) { heard.push_back(on); });
    EXPECT_FALSE(RemoteConfigManager::I().IsInitialized());
    EXPECT_EQ(RemoteConfigManager::I().GetAbVersionForCohortId(2), 0);
    EXPECT_EQ(heard, std::vector{false});
    EXPECT_THAT(log, Contains(HasSubstr("Crash report: RemoteConfig")));
    RemoteConfigManager::RemoteConfigInitialized.Remove(listening);
}

TEST_F(EngagementTest, OutsideAnalyticsGetTheAddressOnlyAtALogin) {
    const auto email = Contains(HasSubstr("Outside analytics: the user has an email address"));
    With("{}");
    AppManager::I(); // listens for logins
    LogIn();
    EXPECT_THAT(log, email);
    log.clear();
    With("{}"); // restarts the app
    EXPECT_THAT(log, Contains("Outside analytics: user 1001"));
    EXPECT_THAT(log, testing::Not(email));
}

TEST_F(EngagementTest, CrashReportsNameTheFamily) {
    LogIn();
    CrashReporterInitializer start;
    CrashReporterInitializer::IgnoredReports = {"harmless"};
    log.clear();
    CrashReporter::Notify("One", "a harmless error");
    CrashReporter::Notify("Two", "another");
    CrashReporterInitializer::IgnoredReports.clear();
    ASSERT_EQ(log.size(), 2u);
    EXPECT_THAT(log[0], HasSubstr("is not reported"));
    EXPECT_EQ(log[1], "Crash report: Two\nanother\ncustom.ActiveUserId: " + std::string(Mila) +
                          "\ncustom.DeviceId: " + Device::I().Alias() + "\ncustom.GrownupGuid: " +
                          Secrets::Fingerprint(Users().Grownup().grownupGuid) + "\ncustom.GrownupId: 1001");
}

TEST_F(EngagementTest, LinksAreFollowedOnlyIfTheyAreUnderstood) {
    int followed = 0;
    HandlerId listening = AttributionManager::OnSuccessfulDeeplink.Add([&] { ++followed; });
    AttributionManager::SetupAttributionListeners();
    AttributionManager::SetupAttributionListeners();
    Device::LinkOpened("https://quorvel.example/?qvdest=BooksTab&qvindex=3");
    Device::LinkOpened("nonsense");
    EXPECT_EQ(followed, 1);
    EXPECT_TRUE(TemporaryDataPersistence::Instance().PendingDeeplink.has_value());
    EXPECT_THAT(log, Contains("Deeplink received: nonsense"));
    AttributionManager::OnSuccessfulDeeplink.Remove(listening);
}
