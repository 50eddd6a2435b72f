// ConstantForce: keeps pushing the Body on its object, like wind.
#pragma once

#include "engine/scene/Script.h"

class ConstantForce : public Script {
public:
    Vector2 force;
    float torque = 0;

    void Fields(Archive& archive) override;

private:
    void FixedFrame() override;
};
