#include "app/qvui/DeviceOrientationUtility.h"

#include "app/qvui/StyleClassConsts.h"
#include "engine/device/Screen.h"

// Between these aspect ratios, a screen counts as a tablet if its shorter side has at least
// MobileSmallDimensionUpperBound pixels.
static constexpr float AspectRatioCrossoverRangeLowerBound = 1.59f,
                       AspectRatioCrossoverRangeUpperBound = 1.7f;
static constexpr float MobileSmallDimensionUpperBound = 750;

using Utility = DeviceOrientationUtility;

static float ShorterSide() { return std::min(Screen::Size().x, Screen::Size().y); }
static float LongerSide() { return std::max(Screen::Size().x, Screen::Size().y); }

bool Utility::IsLandscape() { return Screen::IsLandscape(); }
float Utility::GetAspectRatio() { return LongerSide() / ShorterSide(); }
QVUIOrientation Utility::DetectDeviceOrientation() {
    return IsLandscape() ? QVUIOrientation::Landscape : QVUIOrientation::Portrait;
}

bool Utility::IsTablet() {
    float ratio = GetAspectRatio();
    if (ratio <= AspectRatioCrossoverRangeLowerBound) return true;
    return ratio < AspectRatioCrossoverRangeUpperBound && ShorterSide() >= MobileSmallDimensionUpperBound;
}

bool Utility::IsAspectRatioInsideCrossoverRange() {
    float ratio = GetAspectRatio();
    return ratio >= AspectRatioCrossoverRangeLowerBound && ratio <= AspectRatioCrossoverRangeUpperBound;
}

std::string Utility::GetCalculatedCrossoverClassName() {
    if (!IsAspectRatioInsideCrossoverRange()) return "";
    using Classes = StyleClassConsts;
    if (ShorterSide() < MobileSmallDimensionUpperBound)
        return IsLandscape() ? Classes::MobileLandscapeCrossover : Classes::MobilePortraitCrossover;
    return IsLandscape() ? Classes::TabletLandscapeCrossover : Classes::TabletPortraitCrossover;
}

struct ScreenType {
    ScreenOrientation orientation;
    bool isTablet;
    bool operator==(const ScreenType&) const = default;
};

static const HandlerId screenChangedHandler = Screen::Changed.Add([] {
    static std::optional<ScreenType> previous; // unknown until the first change
    const ScreenType current{Screen::Orientation(), Utility::IsTablet()};
    if (previous == current) return;
    previous = current;
    Utility::OnOrientationChange();
});
