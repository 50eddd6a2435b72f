// A line through points of the world, as a crayon draws it.
#pragma once

#include "engine/draw/Band.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"

class LineRenderer : public Renderer {
public:
    std::vector<Vector2> points; // in the world, wherever its object is; a single one is a dot
    float startWidth = 1, endWidth = 1;
    bool roundEnds = false, roundCorners = false; // square otherwise
    std::vector<Color> gradient;                  // evenly from its start to its end, times its colour
    std::shared_ptr<Material> material;           // paints along it, from (0, 0) to (1, 1)

    Color ColorAt(float along) const; // from 0 to 1
    Mesh Bake() const;                // as it is now, for a MeshRenderer on the same object

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;

private:
    std::vector<BandPoint> Band() const;
};
