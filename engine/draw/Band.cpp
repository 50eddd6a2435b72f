#include "engine/draw/Band.h"
#include "engine/base/Maths.h"
#include "engine/draw/Painter.h"

#include <array>
#include <optional>

namespace {

Vector2 LeftOf(Vector2 direction) { return {-direction.y, direction.x}; }

// A cross-section of the band. `left` and `right` point from the center to the sides; 1 is half the width.
struct Cut {
    BandPoint point;
    Vector2 left, right;
    float height = 1; // fraction of the picture's height it covers
};

class BandMaker {
public:
    explicit BandMaker(const BandLook& wanted) : look(wanted) {}
    Mesh Make(std::span<const BandPoint> all);

private:
    void AddEnd(BandPoint point, Vector2 way, float tip, float growth);
    void AddCorner(const BandPoint& point, Vector2 before, Vector2 after);
    int StepsOf(float angle, float halfWidth) const;
    void Add(const Cut& cut);
    // Left to right: transparent, full color, full color, transparent.
    using Vertices = std::array<Mesh::Vertex, 4>;
    Vertices VerticesOf(const Cut& cut) const;

    const BandLook look;
    std::optional<Vertices> last;
    Mesh mesh;
};

Mesh BandMaker::Make(std::span<const BandPoint> all) {
    std::vector<BandPoint> points;
    std::vector<Vector2> ways; // vectors from each point to the next
    for (const BandPoint& point : all) {
        if (!points.empty()) {
            Vector2 way = point.place - points.back().place;
            if (way.Length() <= look.edge / 2) continue;
            ways.push_back(way);
        }
        points.push_back(point);
    }
    if (points.empty()) return {};
    if (ways.empty()) { // a dot
        if (!look.roundEnds) return {};
        AddEnd(points[0], {1, 0}, -1, 0);
        AddEnd(points[0], {1, 0}, 1, 0);
        return std::move(mesh);
    }

    auto growth = [&](size_t i) {
        return (points[i + 1].halfWidth - points[i].halfWidth) / ways[i].Length();
    };
    AddEnd(points.front(), ways.front(), -1, growth(0));
    for (size_t i = 1; i < ways.size(); i++) AddCorner(points[i], ways[i - 1], ways[i]);
    AddEnd(points.back(), ways.back(), 1, growth(ways.size() - 1));
    return std::move(mesh);
}

// The tip points backward at the start of the band (-1) and forward at its end (1).
void BandMaker::AddEnd(BandPoint point, Vector2 way, float tip, float growth) {
    const Vector2 ahead = way.Normalized(), left = LeftOf(ahead), place = point.place;
    if (look.roundEnds) {
        // The band's sides are tangent to the circle.
        const float side = -std::asin(std::clamp(growth, -1.f, 1.f));
        const float from = tip < 0 ? -Pi / 2 : side, to = tip < 0 ? side : Pi / 2;
        const int steps = StepsOf(to - from, point.halfWidth);
        for (int i = 0; i <= steps; i++) {
            const float angle = Lerp(from, to, float(i) / float(steps));
            const Vector2 out = ahead * std::sin(angle), across = left * std::cos(angle);
            Add({point, out + across, out - across, std::cos(angle)});
        }
    } else {
        const float alpha = point.color.a;
        for (bool isTip : {tip < 0, tip > 0}) {
            point.place = place + ahead * (look.edge / 2 * (isTip ? tip : -tip));
            point.color.a = isTip ? 0 : alpha;
            Add({point, left, -left});
        }
    }
}

void BandMaker::AddCorner(const BandPoint& point, Vector2 before, Vector2 after) {
    const float room = std::min(before.Length(), after.Length());
    const float angle = SignedAngle(before, after) * Radians;
    const Vector2 left = LeftOf(before.Normalized());
    // Where the sides of the two segments meet.
    const Vector2 meeting = (left + LeftOf(after.Normalized())) / (1 + std::cos(angle));
    const float pointed = (look.roundCorners ? 15 : 90) * Radians;
    if (std::abs(angle) <= pointed) return Add({point, meeting, -meeting});

    // The inner sides don't meet if either segment is too short.
    const bool meets = point.halfWidth * std::abs(std::tan(angle / 2)) < room;
    const int steps = look.roundCorners ? StepsOf(angle, point.halfWidth) : 1;
    for (int i = 0; i <= steps; i++) {
        float turned = angle * float(i) / float(steps);
        Vector2 outer = left * std::cos(turned) + LeftOf(left) * std::sin(turned);
        Vector2 inner = meets ? meeting : outer;
        Add(angle > 0 ? Cut{point, inner, -outer} : Cut{point, outer, -inner});
    }
}

// Enough straight segments to stay within a tenth of a pixel of the arc.
int BandMaker::StepsOf(float angle, float halfWidth) const {
    float step = look.edge > 0 ? std::sqrt(0.8f * look.edge / halfWidth) : Pi / 16;
    return std::clamp(int(std::ceil(std::abs(angle) / step)), 1, 32);
}

void BandMaker::Add(const Cut& cut) {
    const Vertices next = VerticesOf(cut);
    for (size_t i = 0; last && i < 3; i++) mesh.AddQuad({(*last)[i], next[i], next[i + 1], (*last)[i + 1]});
    last = next;
}

BandMaker::Vertices BandMaker::VerticesOf(const Cut& cut) const {
    const auto& [place, halfWidth, color, along] = cut.point;
    const float half = look.edge / 2, inside = std::max(halfWidth - half, 0.f), outside = halfWidth + half;
    // A band thinner than a pixel is drawn fainter instead.
    const Color faint = color.WithAlpha(halfWidth < half ? color.a * halfWidth / half : color.a);
    const Color faded = color.WithAlpha(0);
    const float reach = cut.height * 0.499f; // 0.5 would make the picture wrap around
    const Vector2 top{along, 0.5f - reach}, bottom{along, 0.5f + reach};
    return {Mesh::Vertex{place + cut.left * outside, top, faded},
            {place + cut.left * inside, top, faint},
            {place + cut.right * inside, bottom, faint},
            {place + cut.right * outside, bottom, faded}};
}

} // namespace

Rect BoundsOf(std::span<const BandPoint> band) {
    Rect bounds;
    for (const BandPoint& point : band) {
        float reach = point.halfWidth * 1.5f; // pointed corners stick out this far
        Rect own{point.place.x - reach, point.place.y - reach, 2 * reach, 2 * reach};
        bounds = bounds.Union(own);
    }
    return bounds;
}

Mesh MakeBand(std::span<const BandPoint> band, const BandLook& look) { return BandMaker(look).Make(band); }

void DrawBand(Painter& painter, std::span<const BandPoint> band, BandLook look, const Sprite& picture,
              const Material* material) {
    bool isClear = std::ranges::any_of(band, [](const BandPoint& point) { return point.color.a < 1; });
    look.edge = painter.PixelSize();
    if (isClear) painter.PushUnion();
    painter.Draw(MakeBand(band, look), picture, material);
    if (isClear) painter.PopUnion();
}
