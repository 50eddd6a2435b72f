// MapNotices: messages for the family when the map opens.
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ToasterDataModel.h"

#include <optional>

struct MapNotices {
    // A dialog about the app, the device or the curriculum, shown before the tabs.
    struct StartupDialog {
        bool* isDue; // the flag in TemporaryData or AppManager that asks for this dialog
        DialogDataModel model;
        std::string analyticsKey; // empty if the dialog isn't reported
    };
    static constexpr const char* UpdateDevicesKey = "update_other_devices";

    static DialogDataModel Notice(std::string title, std::string message);
    static DialogDataModel TeachersHaveNoPanel(); // for a teacher who opens a link to the parent panel

    static bool HasPendingErrorDialogs(); // whether a startup dialog is due
    // The first one due, which then counts as shown.
    static std::optional<StartupDialog> TakeStartupDialog();
    // Warns that messages to the family's address don't arrive. Like the request below, the warning appears
    // once per app run, with a button that opens the form for the address.
    static std::optional<ToasterDataModel> TakeBouncedEmailWarning();
    // The same warning or, if mayAsk, a request to add a missing address.
    static std::optional<ToasterDataModel> TakeEmailReminder(bool mayAsk);
    static void ShowWelcomeBack(); // greets the current child in a message
};
