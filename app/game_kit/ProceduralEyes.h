// ProceduralEyes: eyes that follow something. While there is nothing to see they look at their own object,
// which may lie aside.
#pragma once

#include "engine/scene/Script.h"

class ProceduralEyes : public Script {
public:
    struct Eye {
        Ref<Object> eye;  // what moves in it
        float radius = 0; // how far
        FIELDS(eye, radius)
    };
    std::vector<Eye> Eyes;

    void SetLookatTarget(Ref<Object> lookAtObj) { lookAt = lookAtObj; }
    void Fields(Archive& archive) override { archive("eyes", Eyes); }

private:
    static constexpr float Speed = 14; // the share of its way that an eye moves in a second

    void Frame() override;

    Ref<Object> lookAt;
};
