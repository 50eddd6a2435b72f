#include "engine/draw/SplineRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(SplineRenderer)

void SplineRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, spline, sprite, materials);
}

std::vector<BandPoint> SplineRenderer::Band() const {
    const float ratio = sprite ? sprite.area.width / sprite.area.height : 1;
    std::vector<BandPoint> band;
    float previousDistance = 0;
    float pictures = 0; // how many fit between the start and this step
    for (const Spline::Step& step : spline.Steps()) {
        const float pictureWidth = step.height * ratio;
        pictures += (step.distance - previousDistance) / pictureWidth;
        previousDistance = step.distance;
        band.push_back({step.position, step.height / 2, color, pictures});
    }
    return band;
}

Rect SplineRenderer::OwnBounds() const { return Affine::Scale({1, -1}).Bounds(BoundsOf(Band())); }

void SplineRenderer::Draw(Painter& painter) {
    painter.PushTransform(Affine::Scale({1, -1}));
    const Material* material = materials.empty() ? nullptr : materials[0].get();
    DrawBand(painter, Band(), {.roundCorners = true}, sprite, material);
    painter.PopTransform();
}
