// DeviceOrientationUtility: which of the four classes of screen pages are laid out for: a phone or a tablet,
// upright or across.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

ENUM(QVUIOrientation, Portrait, Landscape)

struct DeviceOrientationUtility {
    static bool IsLandscape(); // a square too
    static bool IsPortrait() { return !IsLandscape(); }
    static bool IsPhone() { return !IsTablet(); }
    static bool IsTablet();
    static QVUIOrientation DetectDeviceOrientation();
    static float GetAspectRatio();                   // the longer side by the shorter
    static bool IsAspectRatioInsideCrossoverRange(); // between phones and tablets
    // The style class of a screen whose shape lies between phones and tablets; empty for all others.
    static std::string GetCalculatedCrossoverClassName();

    // The device was turned, also from one side to the other, or the window has become another class.
    static inline Event<> OnOrientationChange;
};
