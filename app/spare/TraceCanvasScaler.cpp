#include "app/spare/TraceCanvasScaler.h"

#include "engine/base/Log.h"

COMPONENT(TraceCanvasScaler)

void TraceCanvasScaler::Fields(Archive& archive) {
    EACH_FIELD(archive, Canvas, Container, Input, Filler, PixelsPerUnit);
}

void TraceCanvasScaler::Frame() {
    if (!Canvas || !Container) return;
    const Vector3 scale = Canvas->GetObject()->localScale;
    if (scale == previousCanvasScale) return;
    previousCanvasScale = scale;
    GetObject()->localScale = scale * PixelsPerUnit;
    // The strokes, the filler and the brush still have positions from the old scale.
    Container->UpdateSegments();
    if (Filler)
        Filler->Init();
    else
        Log::Warning("Can't find TraceFiller Component!");
    if (Input)
        Input->SetBrushPosition();
    else
        Log::Warning("Can't find TraceInput Component!");
}
