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

// A line across the band. `left` and `right` lead from its center to the band's sides, as multiples of half
// the band's width.
struct CrossSection {
    BandPoint center;
    Vector2 left, right;
    float pictureShare = 1; // how much of the picture's height it shows: less than all of it in a round end
};

class BandMaker {
public:
    explicit BandMaker(const BandLook& wanted) : look(wanted) {}
    Mesh Make(std::span<const BandPoint> all);

private:
    enum class End { Start, Finish };

    void AddDot(const BandPoint& point);
    void AddEnd(const BandPoint& from, const BandPoint& to, End end);
    void AddRoundEnd(const BandPoint& point, Vector2 ahead, float sideSlope, End end);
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
    // Shorter segments are skipped: they're usually below half a pixel, where directions are unreliable.
    const float minLength = look.edgeWidth / 2;
    for (const BandPoint& point : all) {
        if (!points.empty()) {
            const Vector2 segment = point.position - points.back().position;
            if (segment.Length() <= minLength) continue;
            segments.push_back(segment);
        }
        points.push_back(point);
    }
    if (points.empty()) return {};
    const bool isDot = segments.empty();
    if (isDot) {
        if (look.roundEnds) AddDot(points[0]); // a square one would need a direction
        return std::move(mesh);
    }

    const size_t last = points.size() - 1;
    AddEnd(points[0], points[1], End::Start);
    for (size_t i = 1; i < last; i++) AddCorner(points[i], segments[i - 1], segments[i]);
    AddEnd(points[last - 1], points[last], End::Finish);
    return std::move(mesh);
}

// Adds a full circle, made of two round ends.
void BandMaker::AddDot(const BandPoint& point) {
    constexpr Vector2 anyDirection{1, 0};
    constexpr float sideSlope = 0;
    AddRoundEnd(point, anyDirection, sideSlope, End::Start);
    AddRoundEnd(point, anyDirection, sideSlope, End::Finish);
}

// Takes both points of the band's first or last segment.
void BandMaker::AddEnd(const BandPoint& from, const BandPoint& to, End end) {
    const Vector2 segment = to.position - from.position;
    const Vector2 ahead = segment.Normalized();
    const float sideSlope = (to.halfWidth - from.halfWidth) / segment.Length();
    const BandPoint& point = end == End::Start ? from : to;
    if (look.roundEnds)
        AddRoundEnd(point, ahead, sideSlope, end);
    else
        AddSquareEnd(point, ahead, end);
}

// Adds a half circle, or a little more or less if the band grows or shrinks: the arc ends where the band's
// sides touch the circle, so there's no kink. `sideSlope` is how much further out the sides get per unit of
// length.
void BandMaker::AddRoundEnd(const BandPoint& point, Vector2 ahead, float sideSlope, End end) {
    const Vector2 toLeft = LeftOf(ahead);
    // The angle of a cross-section is -90° at the rearmost point of the circle, 0 across its center, and 90°
    // at the foremost point.
    const float rearAngle = -Pi / 2, frontAngle = Pi / 2;
    // The angle at which the sides touch the circle.
    const float touchingAngle = -std::asin(std::clamp(sideSlope, -1.f, 1.f));
    const float firstAngle = end == End::Start ? rearAngle : touchingAngle;
    const float lastAngle = end == End::Start ? touchingAngle : frontAngle;
    const int steps = StepsFor(lastAngle - firstAngle, point.halfWidth);
    for (int i = 0; i <= steps; i++) {
        const float angle = Lerp(firstAngle, lastAngle, float(i) / float(steps));
        // Towards the tip, the circle gets narrower than the band, and cuts off more of the picture.
        const float widthShare = std::cos(angle);
        const Vector2 forward = ahead * std::sin(angle), sideways = toLeft * widthShare;
        Add({.center = point,
             .left = forward + sideways,
             .right = forward - sideways,
             .pictureShare = widthShare});
    }
}

// The band fades out at its very end, as it does at its sides.
void BandMaker::AddSquareEnd(const BandPoint& point, Vector2 ahead, End end) {
    const Vector2 left = LeftOf(ahead), halfFade = ahead * (look.edgeWidth / 2);
    BandPoint rear = point, front = point;
    rear.position -= halfFade;
    front.position += halfFade;
    BandPoint& outermost = end == End::Start ? rear : front;
    outermost.color.a = 0;
    Add({.center = rear, .left = left, .right = -left});
    Add({.center = front, .left = left, .right = -left});
}

// The corner is pointed if the band turns gently. Otherwise, it's round or cut off, depending on the look.
void BandMaker::AddCorner(const BandPoint& point, Vector2 segmentBefore, Vector2 segmentAfter) {
    const float angle = SignedAngle(segmentBefore, segmentAfter) * Radians;
    const Vector2 left = LeftOf(segmentBefore.Normalized()), leftAfter = LeftOf(segmentAfter.Normalized());
    // Where the left sides of the two segments meet: halfway between their directions, and further out the
    // sharper the turn. The right sides meet at the opposite point.
    const Vector2 meeting = (left + leftAfter) / (1 + std::cos(angle));
    // A gentle turn looks round even if it's pointed. The point of a sharp turn would stick out too far.
    const float maxPointedAngle = (look.roundCorners ? 15 : 90) * Radians;
    if (std::abs(angle) <= maxPointedAngle) {
        Add({.center = point, .left = meeting, .right = -meeting});
        return;
    }

    // The inner sides meet this far from the corner, measured along the segments, unless one is shorter.
    const float distanceAlongSegments = point.halfWidth * std::abs(std::tan(angle / 2));
    const float shorterLength = std::min(segmentBefore.Length(), segmentAfter.Length());
    const bool innerSidesMeet = distanceAlongSegments < shorterLength;
    const bool turnsLeft = angle > 0; // if so, the left side is the inner one
    // On the outer side, several steps make a round corner, and a single one cuts the corner off.
    const int steps = look.roundCorners ? StepsFor(angle, point.halfWidth) : 1;
    for (int i = 0; i <= steps; i++) {
        const Vector2 outer = Turned(left, angle * float(i) / float(steps));
        const Vector2 inner = innerSidesMeet ? meeting : outer;
        if (turnsLeft)
            Add({.center = point, .left = inner, .right = -outer});
        else
            Add({.center = point, .left = outer, .right = -inner});
    }
}

// How many straight segments to draw an arc with.
int BandMaker::StepsFor(float angle, float halfWidth) const {
    float maxStep = Pi / 16;
    // The middle of a segment is about radius * step² / 8 away from the arc. This step keeps that distance to
    // a tenth of the soft edge's width, which can't be seen.
    if (look.edgeWidth > 0) maxStep = std::sqrt(0.8f * look.edgeWidth / halfWidth);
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
    const auto& [position, halfWidth, color, pictureX] = section.center;
    // The band fades out between these two distances from its center.
    const float halfEdge = look.edgeWidth / 2;
    const float inside = std::max(halfWidth - halfEdge, 0.f), outside = halfWidth + halfEdge;
    // A band that's thinner than its soft edge (usually a pixel) can't be drawn any thinner, so it's fainter.
    const bool isThin = halfWidth < halfEdge;
    const Color full = isThin ? color.WithAlpha(color.a * halfWidth / halfEdge) : color;
    const Color transparent = color.WithAlpha(0);
    // The picture repeats. With exactly half, the band's right side would already show the next one's top.
    constexpr float almostHalf = 0.499f;
    const float halfPictureHeight = section.pictureShare * almostHalf;
    const Vector2 top{pictureX, 0.5f - halfPictureHeight}, bottom{pictureX, 0.5f + halfPictureHeight};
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
    look.edgeWidth = painter.PixelSize();
    // Without a union, the band would look more opaque wherever it crosses itself.
    if (isTranslucent) painter.PushUnion();
    painter.Draw(MakeBand(band, look), picture, material);
    if (isTranslucent) painter.PopUnion();
}
