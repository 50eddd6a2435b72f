// A band along a curve, with pictures that follow its turns.
#pragma once

#include "engine/draw/Band.h"
#include "engine/draw/Material.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Spline.h"

class SplineRenderer : public Renderer {
public:
    Spline spline; // around its object's position; may change in every frame
    Sprite sprite; // as high as the band, one after another; without one the band has its colour alone
    std::vector<std::shared_ptr<Material>> materials; // the first one paints the band, if there is any

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;

private:
    std::vector<BandPoint> Band() const;
};
