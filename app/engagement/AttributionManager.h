// AttributionManager: receives links that open the app, and logs which link or ad brought a family to it.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct AttributionManager {
    // A link has been recognized and is waiting to be followed.
    static inline Event<> OnSuccessfulDeeplink;

    static void SetupAttributionListeners(); // only the first call counts
    static void OnDeeplinkReceived(const std::string& deeplinkUrl);
};

struct AttributionEvents {
    static void RecordRegistrationComplete(); // tells the attribution service about a signup
};
