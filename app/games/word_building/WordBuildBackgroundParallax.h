// WordBuildBackgroundParallax: what lies far away goes along with the camera, a part of its way.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"

class WordBuildBackgroundParallax : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void LateFrame() override;

    Vector2 parallaxFactor{0.25f, 0.25f};
    Vector3 targetOrigin, cameraOrigin;
};
