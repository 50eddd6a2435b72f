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
    Task<bool> SyncReturningUser(); // for a family that was logged in when the app was last used
    Task<bool> TryToLogIn();        // for everyone else
    void UserSuccessfullyAuthenticated();
    void LoadOnboarding();

    Task<> WaitForRemoteConfigToInitialize();
    Task<bool> TryRestoreFromLoginHashAsync();
    // Return whether a login link has logged a family in.
    Task<bool> LoginWithDeeplinkIfNecessary();
    Task<bool> TryLoginWithDeeplink(std::string email, LoginAccountType loginType);
    Task<bool> TryGrownupLoginWithDeeplink(std::string email);
    Task<> TryTeacherLoginWithDeeplink(std::string email); // the login page still asks for the PIN

    static void ReadLaunchLink();
};
