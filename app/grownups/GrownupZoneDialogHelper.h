// GrownupZoneDialogHelper: short messages for the grown-up. Whatever she has opened meanwhile shows them, be
// it the map.
#pragma once

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"

struct GrownupZoneDialogHelper {
    static constexpr const char* NoNetwork = "No network connection. Please try again.";

    static void ShowToaster(const std::string& message) {
        LessonMapEvents::ShowingToasterMessage({.Message = message});
    }
    static void ShowErrorToaster(const std::string& message) {
        LessonMapEvents::ShowingToasterMessage({.Message = message, .Variant = ToasterVariant::Error});
    }
};
