#include "app/shell/HapticService.h"

#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"

bool HapticService::IsEnabled() {
    return !Users().IsTeacher() && UnsyncedDataPersistence::HapticVibrationEnabled();
}

void HapticService::SetEnabled(bool on) { UnsyncedDataPersistence::SetHapticVibrationEnabled(on); }

struct Pulse {
    int milliseconds, strength;
};

static void Vibrate(Pulse pulse) {
    if (HapticService::IsEnabled()) Device::I().Vibrate(pulse.milliseconds, pulse.strength);
}

// Uses the phone's built-in effect if it has one, otherwise the closest pulse.
static void Vibrate(VibrationEffect effect, Pulse nearest) {
    if (!Device::I().HasVibrationEffects())
        Vibrate(nearest);
    else if (HapticService::IsEnabled())
        Device::I().Vibrate(effect);
}

void HapticService::Impact(ImpactStyle style) {
    switch (style) {
    case ImpactStyle::Light:
    case ImpactStyle::Soft:
        return Vibrate(VibrationEffect::Tick, {.milliseconds = 20, .strength = 40});
    case ImpactStyle::Medium:
        return Vibrate(VibrationEffect::Click, {.milliseconds = 30, .strength = 100});
    case ImpactStyle::Heavy:
    case ImpactStyle::Rigid:
        return Vibrate(VibrationEffect::HeavyClick, {.milliseconds = 40, .strength = 200});
    }
}

void HapticService::Selection() { Vibrate(VibrationEffect::Tick, {.milliseconds = 15, .strength = 30}); }

void HapticService::Notification(NotificationType type) {
    switch (type) {
    case NotificationType::Success:
        return Vibrate({.milliseconds = 30, .strength = 120});
    case NotificationType::Warning:
        return Vibrate({.milliseconds = 40, .strength = 180});
    case NotificationType::Error:
        return Vibrate({.milliseconds = 50, .strength = 255});
    }
}
