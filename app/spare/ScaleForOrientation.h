// ScaleForOrientation: scales its object for phones and tablets, in portrait or landscape.
#pragma once

#include "engine/scene/Script.h"

class ScaleForOrientation : public Script {
public:
    void CalculateScale();
    void Fields(Archive& archive) override;

private:
    void Started() override;

    float phoneLandscapeScale = 1, phonePortraitScale = 1, tabletLandscapeScale = 1, tabletPortraitScale = 1;
};
