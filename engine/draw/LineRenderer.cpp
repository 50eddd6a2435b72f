#include "engine/draw/LineRenderer.h"
#include "engine/base/Maths.h"
#include "engine/draw/Painter.h"

COMPONENT(LineRenderer)

void LineRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, points, startWidth, endWidth, roundEnds, roundCorners, gradient, material);
}

Color LineRenderer::ColorAt(float along) const {
    if (gradient.empty()) return color;
    const size_t last = gradient.size() - 1;
    const float position = along * float(last);
    const size_t previous = size_t(position), next = std::min(previous + 1, last);
    return Lerp(gradient[previous], gradient[next], position - float(previous)) * color;
}

std::vector<BandPoint> LineRenderer::Band() const {
    float length = 0;
    for (size_t i = 1; i < points.size(); i++) length += (points[i] - points[i - 1]).Length();

    std::vector<BandPoint> band;
    const auto add = [&](Vector2 position, float along) {
        band.push_back({position, Lerp(startWidth, endWidth, along) / 2, ColorAt(along), along});
    };
    // Adds a point for each color of the gradient that falls between two points of the line.
    const auto addColors = [&](Vector2 from, Vector2 to, float alongFrom, float alongTo) {
        const float lastColor = float(gradient.size()) - 1;
        const float firstBetween = std::floor(alongFrom * lastColor) + 1;
        for (float index = firstBetween; index < alongTo * lastColor; index++) {
            const float alongColor = index / lastColor;
            add(Lerp(from, to, InverseLerp(alongFrom, alongTo, alongColor)), alongColor);
        }
    };
    float along = 0; // the share of the line before the current point
    for (size_t i = 0; i < points.size(); i++) {
        if (i > 0 && length > 0) {
            const Vector2 from = points[i - 1], to = points[i];
            const float alongBefore = along;
            along += (to - from).Length() / length;
            addColors(from, to, alongBefore, along);
        }
        add(points[i], along);
    }
    return band;
}

Rect LineRenderer::OwnBounds() const { return ToWorld().Inverse().Bounds(BoundsOf(Band())); }

void LineRenderer::Draw(Painter& painter) {
    painter.PushTransform(ToWorld().Inverse());
    DrawBand(painter, Band(), {roundEnds, roundCorners}, {}, material.get());
    painter.PopTransform();
}

Mesh LineRenderer::Bake() const {
    const float edge = std::max(startWidth, endWidth) / 50;
    Mesh mesh = MakeBand(Band(), {.roundEnds = roundEnds, .roundCorners = roundCorners, .edge = edge});
    const Affine fromWorld = GetObject()->ToWorld().Inverse();
    for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = fromWorld(vertex.position);
    return mesh;
}
