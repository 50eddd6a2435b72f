// Skew: an image that's slanted sideways or upward.
#pragma once

#include "engine/canvas/CanvasImage.h"

class Skew : public CanvasImage {
public:
    float skewX = 0, skewY = 0; // in degrees

    void Fields(Archive& archive) override;

private:
    void Draw(Painter& painter) override;
};
