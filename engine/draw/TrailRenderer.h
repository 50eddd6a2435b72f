// Draws the way that its object has come; it vanishes from its start on. Switched off and on, it begins anew.
#pragma once

#include "engine/draw/LineRenderer.h"

class TrailRenderer : public LineRenderer {
public:
    float life = 0.5f; // for how many seconds a part of it stays

    void Clear();

    void Fields(Archive& archive) override;

protected:
    void Draw(Painter& painter) override;
    void Advance(float seconds) override;
    void Enabled() override;

private:
    std::vector<float> ages; // of its points
};
