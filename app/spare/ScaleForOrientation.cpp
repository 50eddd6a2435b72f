#include "app/spare/ScaleForOrientation.h"

#include "app/qvui/DeviceOrientationUtility.h"

COMPONENT(ScaleForOrientation)

using Utility = DeviceOrientationUtility;

void ScaleForOrientation::Started() {
    CalculateScale();
    Utility::OnOrientationChange.Add(*this, [this] { CalculateScale(); });
}

void ScaleForOrientation::CalculateScale() {
    float across = Utility::IsTablet() ? tabletLandscapeScale : phoneLandscapeScale;
    float upright = Utility::IsTablet() ? tabletPortraitScale : phonePortraitScale;
    float scale = Utility::IsLandscape() ? across : upright;
    GetObject()->localScale = {scale, scale, 1};
}

void ScaleForOrientation::Fields(Archive& archive) {
    EACH_FIELD(archive, phoneLandscapeScale, phonePortraitScale, tabletLandscapeScale, tabletPortraitScale);
}
