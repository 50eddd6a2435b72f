// TraceCanvasScaler: scales the strokes of a letter on a canvas along with the canvas.
#pragma once

#include "app/spare/TraceFiller.h"
#include "app/tracing/TraceInput.h"
#include "engine/canvas/Canvas.h"

class TraceCanvasScaler : public Script {
public:
    Ref<::Canvas> Canvas;
    Ref<GeometryContainer> Container; // on this object
    Ref<TraceInput> Input;
    Ref<TraceFiller> Filler;
    float PixelsPerUnit = 100;

    void Fields(Archive& archive) override;

private:
    void Enabled() override { previousCanvasScale = {}; }
    void Frame() override;

    Vector3 previousCanvasScale;
};
