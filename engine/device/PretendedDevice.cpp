#include "engine/device/PretendedDevice.h"

#include "engine/base/Log.h"

static PretendedDevice device;
static const StepHook forget(Step::Close, [] { device = {}; });

PretendedDevice& PretendedDevice::I() { return device; }

void PretendedDevice::OpenAddress(const std::string& address) { Log::Info("The device opens {}", address); }
bool PretendedDevice::Share(const std::string& line) {
    Log::Info("The device shares {}", line);
    return isHandheld;
}
void PretendedDevice::Vibrate(int milliseconds, int strength) {
    Log::Info("The device vibrates for {} ms at {}", milliseconds, strength);
}
void PretendedDevice::Vibrate(VibrationEffect effect) {
    Log::Info("The device vibrates: {}", EnumName(effect));
}
Task<std::string> PretendedDevice::PrepareReview() { return Answer(""); }
Task<std::string> PretendedDevice::ShowReview() {
    Log::Info("The device asks for a review");
    return Answer("");
}
