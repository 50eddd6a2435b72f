#include "engine/device/SimulatedDevice.h"

#include "engine/base/Log.h"

static SimulatedDevice device;
static const StepHook forget(Step::Close, [] { device = {}; });

SimulatedDevice& SimulatedDevice::I() { return device; }

void SimulatedDevice::OpenUrl(const std::string& url) { Log::Info("The device opens {}", url); }
bool SimulatedDevice::Share(const std::string& line) {
    Log::Info("The device shares {}", line);
    return isHandheld; // only handhelds ask where to share it
}
void SimulatedDevice::Vibrate(int milliseconds, int strength) {
    Log::Info("The device vibrates for {} ms at {}", milliseconds, strength);
}
void SimulatedDevice::Vibrate(VibrationEffect effect) {
    Log::Info("The device vibrates: {}", EnumName(effect));
}
Task<std::string> SimulatedDevice::PrepareReview() { return Answer(""); }
Task<std::string> SimulatedDevice::ShowReview() {
    Log::Info("The device asks for a review");
    return Answer("");
}
