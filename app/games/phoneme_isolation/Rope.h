// Rope: a string that hangs from its object and swings as the object moves.
#pragma once

#include "engine/scene/Script.h"

class Rope : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr int Passes = 50; // how many times per step the spacing of the points is corrected
    // The speed that a free point gains in each step, in units per second.
    static constexpr float Gravity = -1.5f;
    struct RopeSegment {
        Vector2 posNow, posOld;
    };

    void Enabled() override;
    void FixedFrame() override;
    void Frame() override;
    void ApplyConstraint();

    std::vector<RopeSegment> ropeSegments;
    float ropeSegLen = 0.1f, lineWidth = 0.02f; // units
    int segmentLength = 35;                     // how many points the rope has
    bool simulate = true;
};
