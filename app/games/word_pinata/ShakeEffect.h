// ShakeEffect: makes its object tremble for a moment.
#pragma once

#include "engine/scene/Script.h"

#include <optional>

class ShakeEffect : public Script {
public:
    void Shake();
    void EndAllShakes();

private:
    static constexpr double ShakeDuration = 0.1; // in seconds
    static constexpr float ShakeMagnitude = 0.1f;

    void Frame() override;

    std::optional<Vector3> restPosition; // where the object was before it trembled
    double endTime = 0;
};
