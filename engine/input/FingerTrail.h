// FingerTrail: the last part of a finger's path, showing how fast it throws something at any frame rate.
#pragma once

#include "engine/base/Vector.h"

#include <vector>

class FingerTrail {
public:
    void AppendSample(Vector2 position); // every frame while the finger is down
    // In units per second; 0 if the finger stopped before lifting.
    Vector2 ComputeVelocity(Vector2 liftedAt) const;

private:
    static constexpr double VelocitySampleWindow = 0.05; // seconds
    static constexpr size_t MaxVelocitySamples = 16;

    struct Sample {
        Vector2 position;
        double time;

        Vector2 VelocityTo(const Sample& next) const;
    };
    std::vector<Sample> samples; // oldest first
};
