// MapNotices: what a map has to tell a family as it opens.
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ToasterDataModel.h"

#include <optional>

struct MapNotices {
    // A dialog about the app, the device or the curriculum, which comes before the tabs.
    struct StartupDialog {
        bool& isDue;
        DialogDataModel model;
        std::string analyticsKey; // "": it sends no event
    };
    static constexpr const char* UpdateDevicesKey = "update_other_devices";

    static DialogDataModel Notice(std::string title, std::string message);
    static DialogDataModel TeachersHaveNoPanel();

    static bool HasPendingErrorDialogs();
    static std::optional<StartupDialog> Take(); // the first, which is not due any more afterwards
    // Each comes once in a run of the app, and its button leads to the form for the address.
    static std::optional<ToasterDataModel> TakeBouncedEmailWarning();
    static std::optional<ToasterDataModel> TakeEmailReminder(bool mayAsk); // that, or to add a missing one
    static void WelcomeBack();                                             // the child that plays
};
