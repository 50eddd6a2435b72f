// AttributionManager: tracks what brought people to the app: links, and how they heard about it.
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
    static void RecordRegistrationComplete();
};
