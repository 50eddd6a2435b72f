#include "engine/services/CrashReporter.h"
#include "engine/services/RemoteSettings.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;

class ServicesTest : public EngineTest {};

TEST_F(ServicesTest, CrashReportsCarryWhatTheAppAddsOrAreDropped) {
    CrashReporter::Start(
        {.appVersion = "1", .releaseStage = "test", .beforeSending = [](CrashReport& report) {
             report.sections["custom"]["GrownupId"] = "7";
             return report.message != "harmless";
         }});
    log.clear();
    CrashReporter::Notify("A", "harmless");
    Guarded([] { throw std::runtime_error("nobody caught this"); });
    EXPECT_THAT(log, ElementsAre("nobody caught this",
                                 "Crash report: UnhandledError\nnobody caught this\ncustom.GrownupId: 7"));
}

TEST_F(ServicesTest, ReportsAreSentEvenIfTheAppFailsToAddToThem) {
    CrashReporter::Start(
        {.beforeSending = [](CrashReport&) -> bool { throw std::runtime_error("nobody is logged in"); }});
    log.clear();
    CrashReporter::Notify("A", "harm");
    EXPECT_THAT(log, testing::Contains("Crash report: A\nharm"));
    EXPECT_THAT(log, testing::Contains("nobody is logged in"));
}

TEST_F(ServicesTest, SettingsFromTheFileApplyOnceTheyAreActivated) {
    Files::SetDataFolder(testing::TempDir());
    auto file = Files::DataFolder() / "RemoteSettings.json";
    Files::Write(file, R"({"isOn": true, "share": 0.25})");
    RemoteSettings::SetDefault("isOn", false);
    RemoteSettings::SetDefault("version", int64_t(4));
    std::vector<std::string> changes;
    HandlerId listening =
        RemoteSettings::Changed.Add([&](const std::string& error) { changes.push_back(error); });

    EXPECT_EQ(RemoteSettings::Start().Result(), RemoteSettings::Status::Available);
    EXPECT_EQ(RemoteSettings::Fetch(1800).Result(), RemoteSettings::Fetched::Success);
    EXPECT_FALSE(RemoteSettings::Get<bool>("isOn"));
    RemoteSettings::Activate().Forget();
    EXPECT_TRUE(RemoteSettings::Get<bool>("isOn"));
    EXPECT_EQ(RemoteSettings::Get<double>("share"), 0.25);
    EXPECT_EQ(RemoteSettings::Get<int64_t>("version"), 4);
    EXPECT_THROW(RemoteSettings::Get<bool>("share"), JsonKindError);
    EXPECT_THROW(RemoteSettings::Get<bool>("other"), MissingError);

    Files::Write(file, "{broken");
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    Seconds(1.1);
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_NE(changes[0], "");
    EXPECT_EQ(RemoteSettings::Fetch(1800).Result(), RemoteSettings::Fetched::Success); // still recent enough
    EXPECT_EQ(RemoteSettings::Fetch(1).Result(), RemoteSettings::Fetched::Failure);
    EXPECT_TRUE(RemoteSettings::Get<bool>("isOn"));
    RemoteSettings::Changed.Remove(listening);
    std::filesystem::remove(file);
}
