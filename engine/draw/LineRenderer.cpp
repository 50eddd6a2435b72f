#include "engine/draw/LineRenderer.h"
#include "engine/base/Maths.h"
#include "engine/draw/Painter.h"

COMPONENT(LineRenderer)

void LineRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    archive("points", points);
    archive("startWidth", startWidth);
    archive("endWidth", endWidth);
    archive("roundEnds", roundEnds);
    archive("roundCorners", roundCorners);
    archive("gradient", gradient);
    archive("material", material);
}

Color LineRenderer::ColorAt(float along) const {
    if (gradient.empty()) return color;
    float place = along * float(gradient.size() - 1);
    size_t before = size_t(place), after = std::min(before + 1, gradient.size() - 1);
    return Lerp(gradient[before], gradient[after], place - float(before)) * color;
}

std::vector<BandPoint> LineRenderer::Band() const {
    float length = 0, way = 0;
    for (size_t i = 1; i < points.size(); i++) length += (points[i] - points[i - 1]).Length();
    std::vector<BandPoint> band;
    for (size_t i = 0; i < points.size(); i++) {
        if (i > 0) way += (points[i] - points[i - 1]).Length();
        float along = length > 0 ? way / length : 0;
        band.push_back({points[i], Lerp(startWidth, endWidth, along) / 2, ColorAt(along), along});
    }
    return band;
}

// To its object's space, as painters have it.
Affine LineRenderer::FromWorld() const { return Affine::Scale({1, -1}) * GetObject()->ToWorld().Inverse(); }

Rect LineRenderer::OwnBounds() const { return FromWorld().Bounds(BoundsOf(Band())); }

void LineRenderer::Draw(Painter& painter) {
    painter.PushTransform(FromWorld());
    DrawBand(painter, Band(), {roundEnds, roundCorners}, {}, material.get());
    painter.PopTransform();
}
