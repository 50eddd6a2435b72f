// CanvasShadow: what the image behind it in its object's list throws on the page. It can be switched off.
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
