#include "app/spare/ScaleForOrientation.h"

#include "app/qvui/DeviceOrientationUtility.h"

COMPONENT(ScaleForOrientation)

using Utility = DeviceOrientationUtility;

void ScaleForOrientation::Started() {
    CalculateScale();
    Utility::OnOrientationChange.Add(*this, [this] { CalculateScale(); });
}

void ScaleForOrientation::CalculateScale() {
    const float landscapeScale = Utility::IsTablet() ? tabletLandscapeScale : phoneLandscapeScale;
    const float portraitScale = Utility::IsTablet() ? tabletPortraitScale : phonePortraitScale;
    const float scale = Utility::IsLandscape() ? landscapeScale : portraitScale;
    GetObject()->localScale = {scale, scale, 1};
}

void ScaleForOrientation::Fields(Archive& archive) {
    EACH_FIELD(archive, phoneLandscapeScale, phonePortraitScale, tabletLandscapeScale, tabletPortraitScale);
}
