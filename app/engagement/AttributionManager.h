// AttributionManager: what has brought people here: links into the app, and how they came to know it.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct AttributionManager {
    // A link was understood, and waits to be followed.
    static inline Event<> OnSuccessfulDeeplink;

    static void SetupAttributionListeners(); // once
    static void OnDeeplinkReceived(const std::string& deeplinkUrl);
};

struct AttributionEvents {
    static void RecordRegistrationComplete();
};
