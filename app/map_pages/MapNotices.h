// MapNotices: what a map has to tell a family as it opens.
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ToasterDataModel.h"

#include <optional>

struct MapNotices {
    struct Due {
        DialogDataModel model;
        const char* analyticsKey;
    };
    static constexpr const char* UpdateDevicesKey = "update_other_devices";

    static DialogDataModel Notice(std::string title, std::string message);
    static DialogDataModel TeachersHaveNoPanel();
    // For a link that wants to log in with another address.
    static DialogDataModel SomebodyIsLoggedIn(const std::string& wantedEmail);

    static bool AreDue(); // about the app and the device
    // The first of these, which is not due any more afterwards.
    static std::optional<Due> Take();
    // Once in a run of the app. Its button leads to the form for the address.
    static std::optional<ToasterDataModel> TakeBouncedEmailWarning();
    static void WelcomeBack(); // the child that plays
};
