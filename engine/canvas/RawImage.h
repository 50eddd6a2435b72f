// Shows a texture that code has made, such as what a camera sees, over all of its canvas.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

class RawImage : public Renderer {
public:
    std::shared_ptr<Texture> texture; // none shows nothing

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
};
