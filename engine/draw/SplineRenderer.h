// A band along a curve, with pictures that bend with it.
#pragma once

#include "engine/draw/Band.h"
#include "engine/draw/Material.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Spline.h"

class SplineRenderer : public Renderer {
public:
    Spline spline; // relative to its object's position; can change every frame
    Sprite sprite; // repeated along the band at its height; without one, the band is a plain color
    // The first one, if any, paints the band. Scripts may use the others, for example for its end.
    std::vector<std::shared_ptr<Material>> materials;

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;

private:
    std::vector<BandPoint> Band() const;
};
