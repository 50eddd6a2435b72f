#include "app/tracing/TraceCanvasHelper.h"

#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"

COMPONENT(TraceCanvasHelper)

void TraceCanvasHelper::Created() {
    const auto canvas = GetObject()->Get<Canvas>();
    if (canvas && !canvas->camera) canvas->camera = Camera::Main();
}
