// AppManager: app-wide services for reviews, push permission and links, and information about the build,
// device and user.
#pragma once

#include "app/base/BuildInfo.h"
#include "app/base/SceneIndex.h"
#include "app/engagement/AccountReports.h"
#include "app/engagement/CrashReporterInitializer.h"
#include "engine/base/Singletons.h"

ENUM(DeviceFormFactor, Tablet, Phone)

class AppManager : public Kept, public BuildInfo {
public:
    static AppManager& I() { return Single<AppManager>(); }

    static DeviceFormFactor GetDeviceFormFactor();
    static float DeviceDiagonalSizeInInches();
    static bool IsTablet() { return GetDeviceFormFactor() == DeviceFormFactor::Tablet; }

    // Shows the store's review prompt, if the store allows it.
    static Task<> RequestAppReview();
    // Asks for permission once per device. Returns whether it was granted just now. Errors are only logged.
    static Task<bool> RequestPushNotifications();

    // Opens the pending link. Until the app knows who is playing, the link stays pending.
    void ExecuteSuccessfulDeeplink();
    // Raised instead of opening another scene: always on the lessons map, which opens links itself, and
    // elsewhere if the link leads to the open scene.
    Event<> OnDeeplinkReceived;
    // The pending link's scene, or the map if there is no link. Clears the link unless that scene reads it.
    static SceneIndex TakeLinkedScene();

    // Whether the user is on our staff. In release builds, the child must also have a name that only staff
    // know.
    static bool IsUserAdmin();
    static void OpenStorePage(); // to get newer versions
    // The URL of the members' website for the current child.
    static std::string AppResourceUrl();

    // The map tells the family about these, and clears them.
    bool IsDiskSpaceFull = false;    // the user couldn't be saved
    bool IsFolderClosed = false;     // the user can't be saved because the folder isn't writable
    bool LoginWasFromRemote = false; // an existing account was logged in, so the user is welcomed back

protected:
    void Initialize() override;

private:
    CrashReporterInitializer crashReporter;
    Held<AccountReports> accountReports = Make<AccountReports>();
};
