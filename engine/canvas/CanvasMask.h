// CanvasMask: what lies below its object is seen only where the object's image is, or in its rectangle if
// there is none. Fingers reach it in the rectangle.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/WorldOrder.h"

class CanvasMask : public Component {
public:
    bool showsImage = true; // the image itself

    bool Contains(Vector2 worldPoint) const;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override;
};
