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
    float place = along * float(gradient.size() - 1);
    size_t before = size_t(place), after = std::min(before + 1, gradient.size() - 1);
    return Lerp(gradient[before], gradient[after], place - float(before)) * color;
}

std::vector<BandPoint> LineRenderer::Band() const {
    std::vector<BandPoint> band;
    auto add = [&](Vector2 place, float along) {
        band.push_back({place, Lerp(startWidth, endWidth, along) / 2, ColorAt(along), along});
    };
    float length = 0, along = 0;
    for (size_t i = 1; i < points.size(); i++) length += (points[i] - points[i - 1]).Length();
    const float colors = float(gradient.size()) - 1;
    for (size_t i = 0; i < points.size(); i++) {
        if (i > 0 && length > 0) {
            const float before = std::exchange(along, along + (points[i] - points[i - 1]).Length() / length);
            // Colors that fall between two points get extra points.
            for (float next = std::floor(before * colors) + 1; next < along * colors; next++)
                add(Lerp(points[i - 1], points[i], InverseLerp(before, along, next / colors)), next / colors);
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
    Mesh mesh = MakeBand(Band(), {roundEnds, roundCorners, std::max(startWidth, endWidth) / 50});
    const Affine fromWorld = GetObject()->ToWorld().Inverse();
    for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = fromWorld(vertex.position);
    return mesh;
}
