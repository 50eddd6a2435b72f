// FingerTrail: the latest way of a finger, which tells how fast it throws what it holds, however many frames
// the screen shows.
#pragma once

#include "engine/base/Vector.h"

#include <vector>

class FingerTrail {
public:
    void AppendSample(Vector2 place); // in each frame, while the finger is down
    // In units a second; 0 for a finger that has rested before it was lifted.
    Vector2 ComputeVelocity(Vector2 liftedAt) const;

private:
    static constexpr double VelocitySampleWindow = 0.05; // seconds
    static constexpr size_t MaxVelocitySamples = 16;

    struct Sample {
        Vector2 place;
        double time;
    };
    std::vector<Sample> samples; // the oldest first
};
