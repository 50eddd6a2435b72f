// TraceCanvasHelper: gives its object's canvas the scene's main camera, unless the canvas already has one.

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
