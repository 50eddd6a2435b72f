// ProceduralEyes: eyes that follow something. If they have nothing to follow, they look at this script's own
// object. It doesn't have to be part of the face.
#pragma once

#include "engine/scene/Script.h"

class ProceduralEyes : public Script {
public:
    struct Eye {
        Ref<Object> eye;  // the part that moves
        float radius = 0; // how far it can move
        FIELDS(eye, radius)
    };
    std::vector<Eye> Eyes;

    void SetLookatTarget(Ref<Object> lookAtObj) { lookAt = lookAtObj; }
    void Fields(Archive& archive) override { archive("eyes", Eyes); }

private:
    static constexpr float Speed = 14; // for SmoothingFactor

    void Frame() override;

    Ref<Object> lookAt;
};
