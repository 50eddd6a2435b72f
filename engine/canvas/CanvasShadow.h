// CanvasShadow: a shadow for its object's image, which must be listed after it. It can be disabled.
//
//     <CanvasShadow offset="0 -6" color="#22175040"/> <CanvasImage sprite="…"/>
#pragma once

#include "engine/draw/Renderer.h"

class CanvasShadow : public Renderer {
public:
    CanvasShadow() { color = {0, 0, 0, 0.25f}; }
    Vector2 offset{0, -4};

    void Fields(Archive& archive) override;

private:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
};
