#include "app/engagement/RemoteConfigManager.h"

#include "app/base/BuildInfo.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/device/Calendar.h"
#include "engine/services/OutsideAnalytics.h"
#include "engine/services/RemoteSettings.h"

namespace {

constexpr double MaxAge = 30 * 60; // in seconds

template <class T> struct Setting {
    const char* name;
    T defaultValue;

    // Development builds have their own settings.
    std::string Key() const { return (BuildInfo::IsDevelopmentBuild() ? "Dev_" : "") + std::string(name); }
    void Declare() const { RemoteSettings::SetDefault(Key(), defaultValue); }
    T Get() const {
        try {
            return RemoteSettings::Get<T>(Key());
        } catch (const std::exception& error) {
            Log::Warning("Failed to get remote config value for {}: {}", Key(), error.what());
            return defaultValue;
        }
    }
};
constexpr Setting<double> PercentageAbUsersDirectedToB{"PercentageAbUsersDirectedToB", 0.5};
constexpr Setting<int64_t> FtueVersionA{"FtueVersionA", 0}, FtueVersionB{"FtueVersionB", 0};
constexpr Setting<bool> PhysicalBooksUiEnabled{"PhysicalBooksUiEnabled", false};

} // namespace

void RemoteConfigManager::Initialize() {
    if (hasStarted) return;
    hasStarted = true;
    Start().Forget();
}

// Analytics is part of the same outside service as the remote settings, so it needs that to be available.
static void StartOutsideAnalytics() {
    OutsideAnalytics::SetCollecting(true);
    if (Users().HasServerAccount())
        OutsideAnalytics::SetUserId(std::to_string(Users().Grownup().GrownupId()));
}

Task<> RemoteConfigManager::Start() {
    PercentageAbUsersDirectedToB.Declare();
    FtueVersionA.Declare();
    FtueVersionB.Declare();
    PhysicalBooksUiEnabled.Declare();
    const auto status = co_await RemoteSettings::Start();
    isAvailable = status == RemoteSettings::Status::Available;
    if (isAvailable) {
        StartOutsideAnalytics();
        FetchRemoteConfigDataAsync().Forget();
        RemoteSettings::Changed.Add(this, [](const std::string& error) {
            if (!error.empty()) Log::Warning("Remote settings have changed and cannot be read: {}", error);
        });
    } else {
        BuildInfo::ReportError("RemoteConfig", "Could not resolve all dependencies of the remote settings: " +
                                                   EnumName(status));
    }
    RemoteConfigInitialized(isAvailable);
}

Task<> RemoteConfigManager::FetchRemoteConfigDataAsync() {
    const auto fetched = co_await RemoteSettings::Fetch(MaxAge);
    if (fetched == RemoteSettings::Fetched::Success) {
        co_await RemoteSettings::Activate();
        hasFetched = true;
    } else {
        Log::Warning("Remote settings could not be fetched: {}", EnumName(fetched));
    }
}

double RemoteConfigManager::GetPercentageOfAbUsersToSendToB() const {
    return PercentageAbUsersDirectedToB.Get();
}
int64_t RemoteConfigManager::GetAbVersionA() const { return FtueVersionA.Get(); }
int64_t RemoteConfigManager::GetAbVersionB() const { return FtueVersionB.Get(); }
bool RemoteConfigManager::IsPhysicalBooksUiEnabled() const { return PhysicalBooksUiEnabled.Get(); }

bool RemoteConfigManager::IsInAbGroupB(int cohortId) const {
    const double share = GetPercentageOfAbUsersToSendToB();
    // Exactly 0.05 and 0.95 count as none and all, because of how single precision rounds these limits.
    if (share <= 0.05f) return false;
    return share >= 0.95f || cohortId % 2 == 0;
}
int64_t RemoteConfigManager::GetAbVersionForCohortId(int cohortId) const {
    return IsInAbGroupB(cohortId) ? GetAbVersionB() : GetAbVersionA();
}

void RemoteConfigManager::ShareUser() const {
    const GrownupModel& grownup = Users().Grownup();
    if (!isAvailable || !Users().HasServerAccount()) return;
    OutsideAnalytics::SetUserId(std::to_string(grownup.GrownupId()));
    if (!grownup.emailAddr.empty()) OutsideAnalytics::SetUserEmail(grownup.emailAddr);
}

void RemoteConfigManager::LogEmailRegisterEvent() { OutsideAnalytics::Record("email_register"); }
void RemoteConfigManager::LogLessonZeroCompleteEvent() { OutsideAnalytics::Record("lesson_zero_complete"); }
void RemoteConfigManager::LogLessonOneCompleteEvent() { OutsideAnalytics::Record("lesson_one_complete"); }
void RemoteConfigManager::LogLessonCompleteEvent(int lessonNumber) {
    OutsideAnalytics::Record("lesson_complete", {{"lesson_number", lessonNumber}});
}

void RemoteConfigManager::LogAllRemoteConfigValues() const {
    const auto fetchTime = Clock::Moment(std::chrono::milliseconds(RemoteSettings::LastFetchTime()));
    const auto sinceMidnight = Calendar::Local(fetchTime).time_since_epoch() % std::chrono::days(1);
    const std::chrono::hh_mm_ss time(sinceMidnight);
    Log::Info("========== Remote settings ==========");
    Log::Info("HasFetchedRemoteConfigData: {}", hasFetched);
    Log::Info("LastFetchStatus: {} | LastFetchTime: {:02}:{:02}:{:02}", EnumName(RemoteSettings::LastFetch()),
              time.hours().count(), time.minutes().count(), time.seconds().count());
    Log::Info("Build mode: {}", BuildInfo::IsDevelopmentBuild() ? "Development (Dev_ keys)" : "Production");
    Log::Info("PercentageOfAbUsersToSendToB = {}", GetPercentageOfAbUsersToSendToB());
    Log::Info("FtueVersionA = {}", GetAbVersionA());
    Log::Info("FtueVersionB = {}", GetAbVersionB());
    Log::Info("PhysicalBooksUiEnabled = {}", IsPhysicalBooksUiEnabled());
    Log::Info("===========================================");
}
