// MapNotices: messages for the family when the map opens.
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ToasterDataModel.h"

#include <optional>

struct MapNotices {
    // A dialog about the app, the device or the curriculum, shown before the tabs.
    struct StartupDialog {
        bool& isDue; // the flag that was set when the reason came up
        DialogDataModel model;
        std::string analyticsKey; // empty if it sends no event
    };
    static constexpr const char* UpdateDevicesKey = "update_other_devices";

    static DialogDataModel Notice(std::string title, std::string message);
    static DialogDataModel TeachersHaveNoPanel();

    static bool HasPendingErrorDialogs();
    // The first one due, which then counts as shown.
    static std::optional<StartupDialog> TakeStartupDialog();
    // Each one appears once per app run, with a button that opens the form for the address.
    static std::optional<ToasterDataModel> TakeBouncedEmailWarning();
    static std::optional<ToasterDataModel> TakeEmailReminder(bool mayAsk); // or asks for a missing address
    static void WelcomeBack();                                             // greets the current child
};
