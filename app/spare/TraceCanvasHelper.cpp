// TraceCanvasHelper: gives the canvas that it is on the scene's main camera, unless that has one.

#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"

class TraceCanvasHelper : public Script {
    void Created() override;
};
COMPONENT(TraceCanvasHelper)

void TraceCanvasHelper::Created() {
    const auto canvas = GetObject()->Get<Canvas>();
    if (canvas && !canvas->camera) canvas->camera = Camera::Main();
}
