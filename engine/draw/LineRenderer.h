// A line through points in the world, like a crayon stroke.
#pragma once

#include "engine/draw/Band.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"

class LineRenderer : public Renderer {
public:
    std::vector<Vector2> points; // in the world, regardless of where its object is; one point makes a dot
    float startWidth = 1, endWidth = 1;
    bool roundEnds = false, roundCorners = false; // if false, they're square
    std::vector<Color> gradient;                  // spread evenly along the line and multiplied by its color
    std::shared_ptr<Material> material;           // painted along the line, from (0, 0) to (1, 1)

    Color ColorAt(float along) const; // from 0 to 1
    Mesh Bake() const;                // a snapshot, for a MeshRenderer on the same object

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;

private:
    std::vector<BandPoint> Band() const;
    BandPoint PointAt(Vector2 position, float along) const;
    void AddColorsBetween(const BandPoint& from, const BandPoint& to, std::vector<BandPoint>& band) const;
};
