// GrownupZoneDialogHelper: short messages for the grown-up, on whatever page of the zone or the map is open.
#pragma once

#include "app/qvui/DialogDataModel.h"

struct GrownupZoneDialogHelper {
    // For a request without an answer, in the words of the dialogs elsewhere.
    static std::string NoAnswer() {
        return DialogDataModel::NoNetworkConnection().Title + ". Please try again.";
    }

    static void ShowToaster(const std::string& message);
    static void ShowErrorToaster(const std::string& message);
};
