// ParallaxLayer: when its object, such as a camera, moves, distant objects move along with it. The farther
// away they are, the more they move.
#pragma once

#include "engine/scene/Script.h"

class ParallaxLayer : public Script {
public:
    void Fields(Archive& archive) override;

private:
    struct FarObject {
        Ref<Object> objToParallax; // the layer's own object if this is the only entry and names none
        float parallaxZ = 0;       // how far away it is; anything nearer than cameraParallaxZ stays put
        FIELDS(objToParallax, parallaxZ)
    };
    void Created() override { previousPosition = GetObject()->Position().Flat(); }
    void LateFrame() override;

    float cameraParallaxZ = 10;
    std::vector<FarObject> objsToParallax;
    Vector2 previousPosition;
};
