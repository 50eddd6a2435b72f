#include "app/shell/HapticService.h"

#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"

bool HapticService::IsEnabled() {
    return !UserManager::Instance().IsTeacher() && UnsyncedDataPersistence::HapticVibrationEnabled();
}

void HapticService::SetEnabled(bool on) { UnsyncedDataPersistence::SetHapticVibrationEnabled(on); }

void HapticService::Impact(ImpactStyle style) {
    if (!IsEnabled()) return;
    switch (style) {
    case ImpactStyle::Light:
    case ImpactStyle::Soft:
        return Device::I().Vibrate(VibrationEffect::Tick);
    case ImpactStyle::Medium:
        return Device::I().Vibrate(VibrationEffect::Click);
    case ImpactStyle::Heavy:
    case ImpactStyle::Rigid:
        return Device::I().Vibrate(VibrationEffect::HeavyClick);
    }
}

void HapticService::Selection() {
    if (IsEnabled()) Device::I().Vibrate(VibrationEffect::Tick);
}

void HapticService::Notification(NotificationType type) {
    static constexpr struct { int milliseconds, strength; } pulses[] = {{30, 120}, {40, 180}, {50, 255}};
    if (IsEnabled()) Device::I().Vibrate(pulses[int(type)].milliseconds, pulses[int(type)].strength);
}
