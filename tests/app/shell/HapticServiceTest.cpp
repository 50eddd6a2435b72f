#include "app/shell/HapticService.h"
#include "tests/app/user/FamilyTest.h"

namespace {
class HapticServiceTest : public FamilyTest {
protected:
    // Returns how the device vibrates during the action.
    std::string Feel(void (*touch)()) {
        log.clear();
        touch();
        return log.empty() ? "" : log.back();
    }
};
} // namespace

TEST_F(HapticServiceTest, VibratesForFamiliesThatWantIt) {
    EXPECT_EQ(Feel(&HapticService::LightTap), "The device vibrates: Tick");
    EXPECT_EQ(Feel(&HapticService::HeavyTap), "The device vibrates: HeavyClick");
    EXPECT_EQ(Feel(&HapticService::Warning), "The device vibrates for 40 ms at 180");

    SimulatedDevice::I().hasVibrationEffects = false;
    EXPECT_EQ(Feel(&HapticService::LightTap), "The device vibrates for 20 ms at 40");
    EXPECT_EQ(Feel(&HapticService::Selection), "The device vibrates for 15 ms at 30");

    HapticService::SetEnabled(false);
    EXPECT_EQ(Feel(&HapticService::Success), "");
    HapticService::SetEnabled(true);
    EXPECT_NE(Feel(&HapticService::Success), "");

    LogInTeacher();
    EXPECT_EQ(Feel(&HapticService::Selection), "") << "vibrations are off for teachers";
}
