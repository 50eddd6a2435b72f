// ParallaxLayer: when its object moves, as a camera does, things far behind it come along: the farther, the
// more.
#pragma once

#include "engine/scene/Script.h"

class ParallaxLayer : public Script {
public:
    void Fields(Archive& archive) override;

private:
    struct FarThing {
        Ref<Object> objToParallax; // the layer's own object if it is the only entry and names none
        float parallaxZ = 0;       // how far away it is; what is nearer than the camera's own distance stays
        FIELDS(objToParallax, parallaxZ)
    };
    void Created() override { lastPlace = GetObject()->Position().Flat(); }
    void LateFrame() override;

    float cameraParallaxZ = 10;
    std::vector<FarThing> objsToParallax;
    Vector2 lastPlace;
};
