#include "app/shell/AppManager.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/Website.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/DeeplinkUtil.h"
#include "app/user/QvApiManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/services/PushService.h"

#include <algorithm>

static constexpr const char* AdminChildName = "qvadm01";
static constexpr const char* StaffEmailDomains[] = {"@brenhal.example", "@torvane.example"};

// False during startup and onboarding, and while a teacher is entering the PIN or choosing a pupil.
static bool IsPlayerKnown() {
    const auto scene = SceneIndex(Scenes::ActiveIndex());
    if (scene == SceneIndex::AppStart || scene == SceneIndex::TeacherAdmin || IsOnboarding(scene))
        return false;
    return Users().HasServerAccount();
}

void AppManager::Initialize() {
    MainLoop::SetTargetFrameRate(144); // enough for most fast screens
    AttributionManager::OnSuccessfulDeeplink.Add(*this, [this] { ExecuteSuccessfulDeeplink(); });
    AccountFile::DiskFull.Add(*this, [this] { IsDiskSpaceFull = true; });
    AccountFile::FolderNotWritable.Add(*this, [this] { IsFolderClosed = true; });
    AccountFile::SavingWorksAgain.Add(*this, [this] { IsDiskSpaceFull = IsFolderClosed = false; });
    UserManager::UserSwitched.Add(*this, [this] { LoginWasFromRemote = true; });
    UserManager::LoggedOut.Add(*this, [this] {
        LoginWasFromRemote = false;
        if (auto scenes = LoadingScreenManager::I())
            scenes->OpenScene(SceneIndex::AppStart, LoadingScreenVariant::Blank);
    });
}

// --- Links ---

void AppManager::ExecuteSuccessfulDeeplink() {
    if (!TemporaryData().PendingDeeplink || !IsPlayerKnown()) return;
    const auto currentScene = SceneIndex(Scenes::ActiveIndex());
    // The map opens links itself, since it may still be handing out gifts.
    if (currentScene == SceneIndex::LessonsMap) return OnDeeplinkReceived();
    const SceneIndex linkedScene = TakeLinkedScene();
    if (linkedScene == currentScene)
        OnDeeplinkReceived();
    else
        LoadingScreenManager::I()->OpenScene(linkedScene);
}

SceneIndex AppManager::TakeLinkedScene() {
    const SceneIndex scene = DeeplinkUtil::GetTargetSceneFromDeepLink();
    return scene == SceneIndex::LessonsMap ? LoadingScreenManager::I()->Map() : scene;
}

DeviceFormFactor AppManager::GetDeviceFormFactor() {
    return DeviceOrientationUtility::IsTablet() ? DeviceFormFactor::Tablet : DeviceFormFactor::Phone;
}

float AppManager::DeviceDiagonalSizeInInches() { return Screen::Size().Length() / Device::I().DotsPerInch(); }

Task<> AppManager::RequestAppReview() {
    AnalyticsManager::I().RatingsPromptShown();
    const std::string prepareError = co_await Device::I().PrepareReview();
    if (!prepareError.empty()) co_return Log::Info("Request Flow Operation Error: {}", prepareError);
    const std::string showError = co_await Device::I().ShowReview();
    if (!showError.empty()) Log::Info("Launch Flow Operation Error: {}", showError);
}

Task<bool> AppManager::RequestPushNotifications() {
    if (PrefsUtil::HasUserBeenPromptedForNotificationsPermission()) co_return false;
    LogUtil::Log("Requesting Notifications", LogContext::Notifications);
    try {
        AnalyticsManager::I().NotificationPromptShown();
        const bool granted = co_await PushService::AskForPermission();
        PrefsUtil::RecordUserPromptedForNotificationsPermission();
        AnalyticsManager::I().NotificationPromptResponse(granted);
        co_return granted;
    } catch (const Cancelled&) { throw; } catch (const std::exception& error) {
        Log::Error("Failed to request notification permission: {0}", error.what());
        co_return false;
    }
}

bool AppManager::IsUserAdmin() {
    const std::string email = LowerAscii(Users().Grownup().emailAddr);
    const bool isStaff =
        std::ranges::any_of(StaffEmailDomains, [&](const char* domain) { return email.ends_with(domain); });
    if (!isStaff) return false;
    if (IsDevelopmentBuild()) return true;
    const auto child = Users().CurrentChild();
    return child && LowerAscii(child->childsName) == AdminChildName;
}

void AppManager::OpenStorePage() { Device::I().OpenUrl(Website::Update); }

std::string AppManager::AppResourceUrl() {
    const auto child = Users().CurrentChild();
    return fmt::format("{}{}/{}/{}{}", QvApiManager::MemberApiEndpoint(), Device::I().Id(),
                       Users().Grownup().GrownupId(), child ? child->childsId : "",
                       QvApiManager::UtmParameter);
}
