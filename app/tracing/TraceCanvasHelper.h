// TraceCanvasHelper: gives the canvas that it is on the scene's main camera, unless that has one.
#pragma once

#include "engine/scene/Script.h"

class TraceCanvasHelper : public Script {
    void Created() override;
};
