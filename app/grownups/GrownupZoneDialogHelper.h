// GrownupZoneDialogHelper: short messages for the grown-up. They appear on the page that is open by then,
// which may be the map. Where no page shows any, as in a lesson or behind the loading screen, they wait for
// the next one that does.
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ToasterDataModel.h"

struct GrownupZoneDialogHelper {
    // For a request without an answer, in the words of the dialogs elsewhere.
    static std::string NoAnswer() {
        return DialogDataModel::NoNetworkConnection().Title + ". Please try again.";
    }

    static void ShowToaster(const std::string& message);
    static void ShowErrorToaster(const std::string& message);
};
