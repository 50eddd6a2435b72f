// VectorArtPixelPerfectCalculator: draws a figure on whole screen pixels so that its edges stay crisp. Its
// real position is restored after drawing.
#pragma once

#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

class VectorArtPixelPerfectCalculator : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, figure); }

private:
    void Started() override { Start(RestorePositionAfterDrawing()); }
    void LateFrame() override;
    Routine RestorePositionAfterDrawing();

    Ref<Figure> figure;
    Vector3 unsnapped;
};
