// Draws a trail behind its object. The oldest part disappears first. Re-enabling it starts a new trail.
#pragma once

#include "engine/draw/LineRenderer.h"

class TrailRenderer : public LineRenderer {
public:
    float life = 0.5f; // how long each part lasts, in seconds

    void Clear();

    void Fields(Archive& archive) override;

protected:
    void Draw(Painter& painter) override;
    void Advance(float seconds) override;
    void Enabled() override;

private:
    std::vector<float> ages; // one per point
};
