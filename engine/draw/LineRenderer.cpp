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

BandPoint LineRenderer::PointAt(Vector2 position, float along) const {
    return {position, Lerp(startWidth, endWidth, along) / 2, ColorAt(along), along};
}

// Adds a point for each color of the gradient that falls between two points of the line.
void LineRenderer::AddColorsBetween(const BandPoint& from, const BandPoint& to,
                                    std::vector<BandPoint>& band) const {
    // Both positions are counted in colors: 1.5 is halfway between the second and the third.
    const float lastColor = float(gradient.size()) - 1;
    const float begin = from.along * lastColor, end = to.along * lastColor;
    for (float colorIndex = std::floor(begin) + 1; colorIndex < end; colorIndex++) {
        const float along = colorIndex / lastColor;
        const float progress = InverseLerp(from.along, to.along, along);
        band.push_back(PointAt(Lerp(from.position, to.position, progress), along));
    }
}

std::vector<BandPoint> LineRenderer::Band() const {
    float length = 0;
    for (size_t i = 1; i < points.size(); i++) length += (points[i] - points[i - 1]).Length();

    std::vector<BandPoint> band;
    const bool hasLength = length > 0; // if not, the line is a dot
    for (const Vector2& position : points) {
        if (band.empty() || !hasLength) {
            band.push_back(PointAt(position, 0));
            continue;
        }
        const BandPoint previous = band.back();
        const float shareOfLine = (position - previous.position).Length() / length;
        const BandPoint next = PointAt(position, previous.along + shareOfLine);
        AddColorsBetween(previous, next, band);
        band.push_back(next);
    }
    return band;
}

Rect LineRenderer::OwnBounds() const { return ToWorld().Inverse().Bounds(BoundsOf(Band())); }

void LineRenderer::Draw(Painter& painter) {
    painter.PushTransform(ToWorld().Inverse());
    DrawBand(painter, Band(), {roundEnds, roundCorners}, /*picture*/ {}, material.get());
    painter.PopTransform();
}

Mesh LineRenderer::Bake() const {
    // The mesh can be shown at any scale, so its soft edge is a share of its width instead of a pixel.
    const float edgeWidth = std::max(startWidth, endWidth) / 50;
    Mesh mesh =
        MakeBand(Band(), {.roundEnds = roundEnds, .roundCorners = roundCorners, .edgeWidth = edgeWidth});
    const Affine fromWorld = GetObject()->ToWorld().Inverse();
    for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = fromWorld(vertex.position);
    return mesh;
}
