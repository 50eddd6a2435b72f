#include "app/spare/TraceCanvasScaler.h"

#include "engine/base/Log.h"

COMPONENT(TraceCanvasScaler)

void TraceCanvasScaler::Fields(Archive& archive) {
    EACH_FIELD(archive, Canvas, Container, Input, Filler, PixelsPerUnit);
}

void TraceCanvasScaler::Frame() {
    if (!Canvas || !Container) return;
    const Vector3 scale = Canvas->GetObject()->localScale;
    if (std::exchange(previousCanvasScale, scale) == scale) return;
    GetObject()->localScale = scale * PixelsPerUnit;
    Container->UpdateSegments();
    Filler ? Filler->Init() : Log::Warning("Can't find TraceFiller Component!");
    Input ? Input->SetBrushPosition() : Log::Warning("Can't find TraceInput Component!");
}
