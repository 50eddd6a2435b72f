// CanvasMask: clips everything below its object to the shape of the object's image, or to its rectangle if it
// has none. Touches work anywhere in the rectangle.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/WorldOrder.h"

class CanvasMask : public Component {
public:
    bool showsImage = true; // also draws the image itself

    bool Contains(Vector2 worldPoint) const;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override;
};
