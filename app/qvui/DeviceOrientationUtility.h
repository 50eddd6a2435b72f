// DeviceOrientationUtility: the type of screen to lay pages out for: phone or tablet, portrait or landscape.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

ENUM(QVUIOrientation, Portrait, Landscape)

struct DeviceOrientationUtility {
    static bool IsLandscape(); // also true for a square
    static bool IsPortrait() { return !IsLandscape(); }
    static bool IsPhone() { return !IsTablet(); }
    static bool IsTablet();
    static QVUIOrientation DetectDeviceOrientation();
    static float GetAspectRatio();                   // the longer side divided by the shorter one
    static bool IsAspectRatioInsideCrossoverRange(); // between phones and tablets
    // The style class for a screen whose aspect ratio is between phones and tablets; empty for other screens.
    static std::string GetCalculatedCrossoverClassName();

    // The device was rotated, even by 180 degrees, or resizing the window changed its screen type.
    static inline Event<> OnOrientationChange;
};
