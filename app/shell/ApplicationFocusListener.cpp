#include "app/shell/ApplicationFocusListener.h"

#include "app/base/SceneIndex.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadsManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

COMPONENT(ApplicationFocusListener)

void ApplicationFocusListener::Created() {
    keepAcrossScenes = true;
    Singleton::Created();
    if (!IsCurrentInstance()) return;
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) { NoteFocus(isGained); });
    WatchNetwork().BindTo(*this).Forget();
}

void ApplicationFocusListener::NoteFocus(bool isGained) {
    const int64_t now = Clock::UnixSeconds();
    if (!isGained) return void(leftAt = leftAt.value_or(now));
    if (now - std::exchange(leftAt, std::nullopt).value_or(now) >= LongAbsence) CameBackLate();
    CatchUp().BindTo(*this).Forget();
}

Task<> ApplicationFocusListener::WatchNetwork() {
    static constexpr double PauseMs = 1000;
    for (bool wasOnline = Device::I().Network() != NetworkKind::None;;) {
        co_await Delay(PauseMs);
        const bool isOnline = Device::I().Network() != NetworkKind::None;
        if (isOnline && !wasOnline) CatchUp().BindTo(*this).Forget();
        wasOnline = isOnline;
    }
}

// A device can have a network long before it reaches the server: that of a café wants a login first.
// Meanwhile only the account is tried again. Films and events have their own attempts, which must not begin
// anew each time.
Task<> ApplicationFocusListener::CatchUp() {
    static constexpr double FirstPauseMs = 5000, LongestPauseMs = 300000;
    const CancellationToken token = catchingUp.Renew();
    FetchFilmsAndSendEvents();
    if (co_await ReachesServer()) co_return;
    for (double pause = FirstPauseMs;; pause = std::min(2 * pause, LongestPauseMs)) {
        co_await Delay(pause, token);
        if (Device::I().Network() == NetworkKind::None) co_return;
        if (co_await ReachesServer()) co_return FetchFilmsAndSendEvents();
    }
}

void ApplicationFocusListener::FetchFilmsAndSendEvents() {
    AnalyticsManager::I().SendNow();
    if (const auto films = DownloadsManager::I()) films->StartDownloads();
}

// Brings the account up to date on the way. True as well where there is nothing to sync yet.
Task<bool> ApplicationFocusListener::ReachesServer() {
    const auto scene = SceneIndex(Scenes::ActiveIndex());
    UserManager& users = Users();
    if (scene == SceneIndex::AppStart || IsOnboarding(scene) || !users.HasServerAccount()) co_return true;
    Log::Info("Triggering data resync");
    OnAppGainedFocus();
    const ResponseStatus status = co_await users.SyncUserWithServer();
    co_return status == ResponseStatus::Success || status == ResponseStatus::Error;
}
