// GrownupZoneDialogHelper: short messages for the grown-up, shown on whichever page of the zone or the map is
// open.
#pragma once

#include <string>

struct GrownupZoneDialogHelper {
    static constexpr const char* NoNetwork = "No network connection. Please try again.";

    static void ShowToaster(const std::string& message);
    static void ShowErrorToaster(const std::string& message);
    static void ShowNoNetworkDialog() { ShowErrorToaster(NoNetwork); }
};
