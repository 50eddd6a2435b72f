// AppStart: finds out who is using the app and which scene to open: onboarding, the lessons map, or wherever
// a link leads. Runs again after each logout.
#pragma once

#include "engine/scene/Script.h"

enum class LoginAccountType : int32_t;
struct QvApiOutcome;

class AppStart : public Script {
private:
    static constexpr double ServiceInitializationTimeout = 2.0; // seconds

    void Started() override { Begin().Forget(); }

    Task<> Begin();
    // These return whether anyone is logged in.
    Task<bool> FindUser();
    Task<bool> SyncReturningUser();
    Task<bool> TryToLogIn();
    void UserSuccessfullyAuthenticated();
    void LoadOnboarding();

    Task<> WaitForRemoteConfigToInitialize();
    Task<bool> TryRestoreFromLoginHashAsync();
    Task<> LoginWithDeeplinkIfNecessary();
    Task<> TryLoginWithDeeplink(std::string email, LoginAccountType loginType);
    Task<> TryGrownupLoginWithDeeplink(std::string email);
    Task<> TryTeacherLoginWithDeeplink(std::string email);

    static void ReadLaunchLink();

    bool loggedInWithDeeplink = false;
};
