// AppManager: services of the whole app: reviews, push permission, links, and facts about build, device and
// user.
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

    // The store's prompt, if the store wants to show it.
    static Task<> RequestAppReview();
    // Asks for the permission once on this device. Gives whether it was granted just now, and never fails.
    static Task<bool> RequestPushNotifications();

    // Follows the pending link. Until it is known who plays, the link waits.
    void ExecuteSuccessfulDeeplink();
    Event<> OnDeeplinkReceived; // a link leads into the scene that is open
    // Where the pending link leads; the map without one.
    static SceneIndex TakeLinkedScene();

    // Whether the user is one of our staff. In release builds the child must have a name that only staff
    // know.
    static bool IsUserAdmin();
    static void OpenStorePage(); // where newer versions are
    // The member web area for the current child.
    static std::string AppResourceUrl();

    // The map shows these and clears them.
    bool IsDiskSpaceFull = false;    // the user could not be saved
    bool IsFolderClosed = false;     // the user can't be saved at all, as the folder takes no files
    bool LoginWasFromRemote = false; // a grown-up was logged in from a server's reply

protected:
    void Initialize() override;

private:
    CrashReporterInitializer crashReporter;
    Held<AccountReports> accountReports = Make<AccountReports>();
};
