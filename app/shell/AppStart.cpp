#include "app/shell/AppStart.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoginHelper.h"
#include "app/user/DeeplinkUtil.h"
#include "app/user/QvApi.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/services/PushService.h"
#include "engine/store/Secrets.h"

COMPONENT(AppStart)

static constexpr const char* PushAppId = "7b1c6f0e-52d4-4a8b-9f3e-c0a64d18e2b5";

static GrownupModel& Grownup() { return Users().Grownup(); }

Task<> AppStart::Begin() {
    Device::I().KeepScreenOn();
    Users();              // loads the stored user
    AppManager::I();      // listens for links, logins and logouts
    co_await NextFrame(); // the first frame doesn't wait for the services below
    AttributionManager::SetupAttributionListeners();
    PushService::Start(PushAppId);

    bool isLoggedIn = false;
    try {
        isLoggedIn = co_await FindUser();
    } catch (const Cancelled&) { throw; } catch (const std::exception& error) {
        Log::Error("[AppStart] {}; going on with the stored data", error.what());
        isLoggedIn = Grownup().IsSignupComplete();
    }
    if (isLoggedIn)
        UserSuccessfullyAuthenticated();
    else
        LoadOnboarding();
}

Task<bool> AppStart::FindUser() {
    // Teachers don't count as returning, since onboarding asks for their PIN.
    const bool isReturning = Grownup().IsSignupComplete() && !Grownup().IsSignupCompleteTeacher();
    if (!isReturning) return TryToLogIn();
    LoadingScreenManager::I()->ShowLoadingAnimation();
    AnalyticsManager::I().AnalyticsManagerReady = true; // events are ignored until now
    RemoteConfigManager::I().Initialize();
    AccountReports::RecordPendingMigrations();
    return SyncReturningUser();
}

// Returns whether the family is still logged in, even if the server can't be reached.
Task<bool> AppStart::SyncReturningUser() {
    const int grownupId = Grownup().GrownupId();
    // Returning families don't wait longer than this for the server. A later reply still counts.
    static constexpr int PatienceInMilliseconds = 5000;
    const auto sync = Users().SyncUserWithServer();
    co_await Wait{.milliseconds = PatienceInMilliseconds, .until = [sync] { return sync.IsOver(); }};
    if (Grownup().GrownupId() != grownupId) throw Cancelled(); // after a logout, a new AppStart takes over
    const ResponseStatus status = sync.IsOver() ? sync.Result() : ResponseStatus::Unknown;
    if (status != ResponseStatus::Success)
        Log::Info("Failed to sync grownup with server: {0}, logging in with cached data", EnumName(status));
    // Unless the server has logged the family out, they continue with the stored data.
    co_return Users().HasServerAccount();
}

Task<bool> AppStart::TryToLogIn() {
    RemoteConfigManager::I().Initialize();
    co_await WaitForRemoteConfigToInitialize();
    AnalyticsManager::I().AnalyticsManagerReady = true; // events are ignored until now
    // For teachers, the stored login might open a family's account instead.
    const bool mayRestore = !PrefsUtil::HasExplicitlyLoggedOut() && !Grownup().IsSignupCompleteTeacher();
    if (mayRestore && co_await TryRestoreFromLoginHashAsync()) co_return true;
    co_return co_await LoginWithDeeplinkIfNecessary();
}

void AppStart::UserSuccessfullyAuthenticated() {
    // Only log the id: anyone who knows a family's guid can use the server's older calls.
    LogUtil::Log("Grownup logged in: " + std::to_string(Grownup().GrownupId()), LogContext::UserData);
    LoginHelper::IntroduceUser();

    ReadLaunchLink();
    // Onboarding asks for an only child's missing name. Families who signed up on the web have no child yet.
    const auto& children = Users().Children();
    TemporaryData().NeedsToFinishChildName = children.size() == 1 && !children.front()->HasOwnName();
    const bool isReady = !children.empty() && !TemporaryData().NeedsToFinishChildName;
    const SceneIndex target = isReady ? AppManager::TakeLinkedScene() : SceneIndex::FTUE;
    AnalyticsManager::I().AppStarted(/*isLoggedIn*/ true);
    LoadingScreenManager::I()->OpenScene(target, LoadingScreenVariant::DefaultNoMinimumTime);
}

void AppStart::LoadOnboarding() {
    AnalyticsManager::I().AppStarted(/*isLoggedIn*/ false);
    LoadingScreenManager::I()->OpenScene(SceneIndex::FTUE, LoadingScreenVariant::Blank);
}

Task<> AppStart::WaitForRemoteConfigToInitialize() {
    if (Device::I().Network() == NetworkKind::None) co_return;
    auto hasFetched = [] { return RemoteConfigManager::I().HasFetchedRemoteConfigData(); };
    co_await Wait{.milliseconds = ServiceInitializationTimeout * 1000, .until = hasFetched};
    if (!hasFetched()) Log::Error("[AppStart] The remote configuration did not initialise in time");
}

Task<bool> AppStart::TryRestoreFromLoginHashAsync() {
    static constexpr int Attempts = 5, PauseInMilliseconds = 2000;
    static constexpr double Patience = 10; // in seconds; no more attempts after a slower reply
    const std::string hash = co_await Secrets::ReadCredential();
    if (hash.empty()) co_return false;

    LoadingScreenManager::I()->ShowLoadingAnimation();
    for (int attempt = 0; attempt < Attempts; ++attempt) {
        if (attempt > 0) co_await Delay(PauseInMilliseconds);
        const double requestTime = Clock::RealTime();
        const auto response = co_await UserManager::LogInByHash(hash);
        if (response.Successful() && response.data) {
            LoginHelper::LogInGrownup(*response.data);
            co_return true;
        }
        if (response.IsLoginInvalid()) {
            Log::Warning("[AppStart] loginHash rejected by server ({}); clearing stored credential.",
                         response.ListAllErrorTypes());
            co_await Secrets::ClearCredential();
            co_return false;
        }
        if (Clock::RealTime() - requestTime > Patience) break;
    }
    Log::Warning(
        "[AppStart] Could not restore session from loginHash (offline?). Proceeding without restore; "
        "credential left intact.");
    co_return false;
}

// Reads the link that opened the app, but only once: not when the start scene opens again after a logout.
void AppStart::ReadLaunchLink() {
    if (TemporaryData().HasLoggedInWithDeeplinkThisSession) return;
    if (TemporaryData().PendingDeeplink || Device::launchLink.empty()) return;
    TemporaryData().HasLoggedInWithDeeplinkThisSession = true;
    DeeplinkUtil::SetDeeplinkDestination(Device::launchLink);
}

Task<bool> AppStart::LoginWithDeeplinkIfNecessary() {
    ReadLaunchLink();
    const auto link = TemporaryData().PendingDeeplink;
    const bool isLoginLink = link && link->Destination == DeeplinkDestination::Login && !link->Email.empty();
    if (!isLoginLink || Grownup().IsSignupComplete()) co_return false;
    LoadingScreenManager::I()->ShowLoadingAnimation();
    co_return co_await TryLoginWithDeeplink(link->Email, link->LoginType);
}

Task<bool> AppStart::TryLoginWithDeeplink(std::string email, LoginAccountType loginType) {
    Log::Info("Trying to deeplink login as {}", EnumName(loginType));
    if (loginType != LoginAccountType::Teacher) co_return co_await TryGrownupLoginWithDeeplink(email);
    co_await TryTeacherLoginWithDeeplink(email);
    co_return false; // the teacher still has to enter a PIN
}

static void LogFailure(const char* role, const QvApiOutcome& response) {
    if (!response.HasErrors())
        return Log::Info("Deeplink {} connection error: {}", role, EnumName(response.status));
    Log::Info("Deeplink {} login error(s): {}", role, response.ListAllErrorTypes());
    for (auto& error : response.errors) Log::Info("Error: {} - {}", EnumName(error.type), error.message);
}

Task<bool> AppStart::TryGrownupLoginWithDeeplink(std::string email) {
    const auto response = co_await QvApi::GrownupLogin(email);
    if (response.Successful() && response.data) {
        TemporaryData().IsDeeplinkLoginForAnalytics = true;
        LoginHelper::LogInGrownup(*response.data);
        co_return true;
    }
    LogFailure("grownup", response);
    TemporaryData().DeeplinkFailedGrownupLoginApiResponse = response;
    TemporaryData().DeeplinkLoginEmail = email;
    co_return false;
}

// Only checks the email address. The result is for the login page, which asks for the PIN.
Task<> AppStart::TryTeacherLoginWithDeeplink(std::string email) {
    const auto response = co_await QvApi::TeacherEmailExists(email);
    TemporaryData().DeeplinkLoginEmail = email;
    if (response.Successful()) {
        TemporaryData().IsDeeplinkLoginForAnalytics = true;
        TemporaryData().DeeplinkSuccessfullyValidatedTeacherEmail = true;
        co_return;
    }
    LogFailure("teacher", response);
    TemporaryData().DeeplinkFailedTeacherLoginApiResponse = response;
}
