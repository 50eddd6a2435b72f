#include "engine/draw/Band.h"
#include "engine/base/Maths.h"
#include "engine/draw/Painter.h"

#include <array>
#include <optional>

namespace {

Vector2 LeftOf(Vector2 direction) { return {-direction.y, direction.x}; }

// Turns a direction to the left, by an angle in radians.
Vector2 Turned(Vector2 direction, float angle) {
    return direction * std::cos(angle) + LeftOf(direction) * std::sin(angle);
}

// `left` and `right` point from the center to the sides; 1 is half the width.
struct CrossSection {
    BandPoint point;
    Vector2 left, right;
    float height = 1; // fraction of the picture's height it covers
};

class BandMaker {
public:
    explicit BandMaker(const BandLook& wanted) : look(wanted) {}
    Mesh Make(std::span<const BandPoint> all);

private:
    enum class End { Start, Finish };

    void AddEnd(const BandPoint& from, const BandPoint& to, End end);
    void AddRoundEnd(const BandPoint& point, Vector2 ahead, float growth, End end);
    void AddSquareEnd(const BandPoint& point, Vector2 ahead, End end);
    void AddCorner(const BandPoint& point, Vector2 segmentBefore, Vector2 segmentAfter);
    int StepsFor(float angle, float halfWidth) const;
    void Add(const CrossSection& section);
    // Left to right: transparent, full color, full color, transparent.
    using Vertices = std::array<Mesh::Vertex, 4>;
    Vertices VerticesOf(const CrossSection& section) const;

    const BandLook look;
    std::optional<Vertices> previous; // of the last cross-section added
    Mesh mesh;
};

Mesh BandMaker::Make(std::span<const BandPoint> all) {
    std::vector<BandPoint> points;
    std::vector<Vector2> segments; // vectors from each point to the next
    for (const BandPoint& point : all) {
        if (!points.empty()) {
            const Vector2 segment = point.position - points.back().position;
            if (segment.Length() <= look.edge / 2) continue; // too short to have a reliable direction
            segments.push_back(segment);
        }
        points.push_back(point);
    }
    if (points.empty()) return {};
    const bool isDot = segments.empty();
    if (isDot) {
        if (!look.roundEnds) return {}; // a square would need a direction
        AddRoundEnd(points[0], {1, 0}, 0, End::Start);
        AddRoundEnd(points[0], {1, 0}, 0, End::Finish);
        return std::move(mesh);
    }

    const size_t last = points.size() - 1;
    AddEnd(points[0], points[1], End::Start);
    for (size_t i = 1; i < last; i++) AddCorner(points[i], segments[i - 1], segments[i]);
    AddEnd(points[last - 1], points[last], End::Finish);
    return std::move(mesh);
}

// Takes both points of the band's first or last segment.
void BandMaker::AddEnd(const BandPoint& from, const BandPoint& to, End end) {
    const Vector2 segment = to.position - from.position;
    const Vector2 ahead = segment.Normalized();
    const float growth = (to.halfWidth - from.halfWidth) / segment.Length();
    const BandPoint& point = end == End::Start ? from : to;
    if (look.roundEnds)
        AddRoundEnd(point, ahead, growth, end);
    else
        AddSquareEnd(point, ahead, end);
}

// Adds a half circle, or a little more or less if the band grows or shrinks: it ends where the band's sides
// touch it, so there's no kink. `growth` is how much the half width changes per unit of length.
void BandMaker::AddRoundEnd(const BandPoint& point, Vector2 ahead, float growth, End end) {
    const Vector2 left = LeftOf(ahead);
    // The angle of a cross-section is -90° at the rearmost point of the circle, 0 across its center, and 90°
    // at the foremost point.
    const float rear = -Pi / 2, front = Pi / 2;
    const float bandSides = -std::asin(std::clamp(growth, -1.f, 1.f)); // where they touch the circle
    const float from = end == End::Start ? rear : bandSides;
    const float to = end == End::Start ? bandSides : front;
    const int steps = StepsFor(to - from, point.halfWidth);
    for (int i = 0; i <= steps; i++) {
        const float angle = Lerp(from, to, float(i) / float(steps));
        const Vector2 forward = ahead * std::sin(angle), sideways = left * std::cos(angle);
        Add({.point = point,
             .left = forward + sideways,
             .right = forward - sideways,
             .height = std::cos(angle)});
    }
}

// The outermost part fades out.
void BandMaker::AddSquareEnd(const BandPoint& point, Vector2 ahead, End end) {
    const Vector2 left = LeftOf(ahead), halfFade = ahead * (look.edge / 2);
    BandPoint rear = point, front = point;
    rear.position -= halfFade;
    front.position += halfFade;
    BandPoint& outermost = end == End::Start ? rear : front;
    outermost.color.a = 0;
    Add({rear, left, -left});
    Add({front, left, -left});
}

void BandMaker::AddCorner(const BandPoint& point, Vector2 segmentBefore, Vector2 segmentAfter) {
    const float angle = SignedAngle(segmentBefore, segmentAfter) * Radians;
    const Vector2 left = LeftOf(segmentBefore.Normalized()), leftAfter = LeftOf(segmentAfter.Normalized());
    // Where the sides of the two segments meet: halfway between their directions, and further out the sharper
    // the turn.
    const Vector2 meeting = (left + leftAfter) / (1 + std::cos(angle));
    // A gentle turn looks round even if it's pointed. The point of a sharp turn would stick out too far.
    const float maxPointedAngle = (look.roundCorners ? 15 : 90) * Radians;
    if (std::abs(angle) <= maxPointedAngle) {
        Add({point, meeting, -meeting});
        return;
    }

    // The inner sides don't meet if either segment is too short.
    const float shorterLength = std::min(segmentBefore.Length(), segmentAfter.Length());
    const bool innerSidesMeet = point.halfWidth * std::abs(std::tan(angle / 2)) < shorterLength;
    const bool turnsLeft = angle > 0; // then, its left side is the inner one
    // The outer side turns in several steps if the corner is round. A single one cuts the corner off.
    const int steps = look.roundCorners ? StepsFor(angle, point.halfWidth) : 1;
    for (int i = 0; i <= steps; i++) {
        const Vector2 outer = Turned(left, angle * float(i) / float(steps));
        const Vector2 inner = innerSidesMeet ? meeting : outer;
        if (turnsLeft)
            Add({point, inner, -outer});
        else
            Add({point, outer, -inner});
    }
}

// How many straight segments to draw an arc with.
int BandMaker::StepsFor(float angle, float halfWidth) const {
    float maxStep = Pi / 16;
    // The middle of a segment is about radius * step² / 8 away from the arc: here, a tenth of the edge.
    if (look.edge > 0) maxStep = std::sqrt(0.8f * look.edge / halfWidth);
    const int steps = int(std::ceil(std::abs(angle) / maxStep));
    return std::clamp(steps, 1, 32);
}

// Connects the cross-section to the previous one.
void BandMaker::Add(const CrossSection& section) {
    const Vertices current = VerticesOf(section);
    if (previous) {
        const Vertices& from = *previous;
        for (size_t i = 0; i < 3; i++) mesh.AddQuad({from[i], current[i], current[i + 1], from[i + 1]});
    }
    previous = current;
}

BandMaker::Vertices BandMaker::VerticesOf(const CrossSection& section) const {
    const auto& [position, halfWidth, color, along] = section.point;
    // The band fades out between these two distances from its center.
    const float halfEdge = look.edge / 2;
    const float inside = std::max(halfWidth - halfEdge, 0.f), outside = halfWidth + halfEdge;
    // A band thinner than a pixel is drawn fainter instead.
    const bool isThin = halfWidth < halfEdge;
    const Color full = isThin ? color.WithAlpha(color.a * halfWidth / halfEdge) : color;
    const Color transparent = color.WithAlpha(0);
    const float halfHeight = section.height * 0.499f; // 0.5 would make the picture wrap around
    const Vector2 top{along, 0.5f - halfHeight}, bottom{along, 0.5f + halfHeight};
    return {Mesh::Vertex{position + section.left * outside, top, transparent},
            {position + section.left * inside, top, full},
            {position + section.right * inside, bottom, full},
            {position + section.right * outside, bottom, transparent}};
}

} // namespace

Rect BoundsOf(std::span<const BandPoint> band) {
    Rect bounds;
    for (const BandPoint& point : band) {
        const float reach = point.halfWidth * 1.5f; // pointed corners stick out this far
        const Rect own{point.position.x - reach, point.position.y - reach, 2 * reach, 2 * reach};
        bounds = bounds.Union(own);
    }
    return bounds;
}

Mesh MakeBand(std::span<const BandPoint> band, const BandLook& look) { return BandMaker(look).Make(band); }

void DrawBand(Painter& painter, std::span<const BandPoint> band, BandLook look, const Sprite& picture,
              const Material* material) {
    const bool isTranslucent =
        std::ranges::any_of(band, [](const BandPoint& point) { return point.color.a < 1; });
    look.edge = painter.PixelSize();
    if (isTranslucent) painter.PushUnion();
    painter.Draw(MakeBand(band, look), picture, material);
    if (isTranslucent) painter.PopUnion();
}
