#include "engine/physics/ConvexPieces.h"

#include <algorithm>

using Corners = std::vector<Vector2>;

// Above 0 if the corner turns left.
static float Turn(Vector2 before, Vector2 corner, Vector2 after) {
    const Vector2 in = corner - before, out = after - corner;
    return in.x * out.y - in.y * out.x;
}

// Below 0 if the corners go clockwise.
static float Area(const Corners& corners) {
    float twice = 0;
    for (size_t i = 2; i < corners.size(); ++i) twice += Turn(corners[0], corners[i - 1], corners[i]);
    return twice / 2;
}

static bool IsThick(const Corners& corners) {
    constexpr float MinWidth = 0.01f;
    float length = 0;
    for (Vector2 corner : corners) length = std::max(length, (corner - corners[0]).Length());
    return Area(corners) > MinWidth * length;
}

namespace {
// A corner between its neighbors.
struct Triangle {
    Vector2 before, corner, after;

    bool TurnsLeft() const { return Turn(before, corner, after) >= 0; }
    bool HasCorner(Vector2 point) const { return point == before || point == corner || point == after; }
    bool Contains(Vector2 point) const { // if it turns left
        return Turn(before, corner, point) >= 0 && Turn(corner, after, point) >= 0 &&
               Turn(after, before, point) >= 0;
    }
};
} // namespace

static Triangle TriangleAt(const Corners& corners, size_t index) {
    const size_t count = corners.size();
    return {corners[(index + count - 1) % count], corners[index], corners[(index + 1) % count]};
}

static bool IsConvex(const Corners& corners) {
    for (size_t i = 0; i < corners.size(); ++i)
        if (!TriangleAt(corners, i).TurnsLeft()) return false;
    return true;
}

// An ear is a triangle that can be cut off, since no other corner is inside it.
static bool IsEar(const Corners& corners, size_t index) {
    const Triangle triangle = TriangleAt(corners, index);
    if (!triangle.TurnsLeft()) return false;
    return std::ranges::none_of(
        corners, [&](Vector2 other) { return !triangle.HasCorner(other) && triangle.Contains(other); });
}

static size_t FindEar(const Corners& corners) {
    const size_t last = corners.size() - 1;
    for (size_t i = 0; i < last; ++i)
        if (IsEar(corners, i)) return i;
    return last; // every polygon has an ear, unless sides cross; then any corner will do
}

std::vector<Corners> ConvexPieces(Corners corners) {
    constexpr size_t MaxCorners = 8; // the most that a polygon in Box2D can have
    const bool isClockwise = Area(corners) < 0;
    if (isClockwise) std::ranges::reverse(corners);
    std::vector<Corners> pieces;
    const auto addIfThick = [&](const Corners& piece) {
        if (IsThick(piece)) pieces.push_back(piece);
    };
    // Cuts off one triangle after another, until what's left is a valid piece itself.
    while (corners.size() > 3) {
        if (corners.size() <= MaxCorners && IsConvex(corners)) break;
        const size_t ear = FindEar(corners);
        const Triangle triangle = TriangleAt(corners, ear);
        addIfThick({triangle.before, triangle.corner, triangle.after});
        corners.erase(corners.begin() + int(ear));
    }
    addIfThick(corners);
    return pieces;
}
