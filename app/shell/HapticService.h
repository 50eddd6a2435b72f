// HapticService: vibrations for taps, successes and mistakes. They're off for teachers, and grown-ups can
// turn them off on this device.
#pragma once

#include "engine/base/Enum.h"

class HapticService {
public:
    MEMBER_ENUM(ImpactStyle, Light, Medium, Heavy, Soft, Rigid)
    MEMBER_ENUM(NotificationType, Success, Warning, Error)

    static bool IsEnabled();
    static void SetEnabled(bool on); // on this device

    static void Impact(ImpactStyle style = ImpactStyle::Medium);
    static void LightTap() { Impact(ImpactStyle::Light); }
    static void MediumTap() { Impact(ImpactStyle::Medium); }
    static void HeavyTap() { Impact(ImpactStyle::Heavy); }
    static void Selection();
    static void Notification(NotificationType type);
    static void Success() { Notification(NotificationType::Success); }
    static void Warning() { Notification(NotificationType::Warning); }
    static void Error() { Notification(NotificationType::Error); }
};
