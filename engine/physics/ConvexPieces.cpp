#include "engine/physics/ConvexPieces.h"

#include <algorithm>

using Corners = std::vector<Vector2>;

// Above 0 if the corner turns left.
static float Turn(Vector2 before, Vector2 corner, Vector2 after) {
    const Vector2 in = corner - before, out = after - corner;
    return in.x * out.y - in.y * out.x;
}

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

static bool IsEar(const Corners& corners, size_t at) {
    const size_t count = corners.size();
    const Vector2 a = corners[(at + count - 1) % count], b = corners[at], c = corners[(at + 1) % count];
    return Turn(a, b, c) >= 0 && std::ranges::none_of(corners, [&](Vector2 other) {
               return other != a && other != b && other != c && Turn(a, b, other) >= 0 &&
                      Turn(b, c, other) >= 0 && Turn(c, a, other) >= 0;
           });
}

std::vector<Corners> ConvexPieces(Corners corners) {
    if (Area(corners) < 0) std::ranges::reverse(corners);
    std::vector<Corners> pieces;
    auto add = [&](const Corners& piece) {
        if (IsThick(piece)) pieces.push_back(piece);
    };
    auto turnsLeft = [&](size_t at) {
        const size_t count = corners.size();
        return Turn(corners[(at + count - 1) % count], corners[at], corners[(at + 1) % count]) >= 0;
    };
    while (corners.size() > 3) {
        size_t ear = 0, hollow = 0;
        while (hollow < corners.size() && turnsLeft(hollow)) ++hollow;
        if (hollow == corners.size() && corners.size() <= 8) break; // it's convex
        while (ear + 1 < corners.size() && !IsEar(corners, ear)) ++ear;
        const size_t count = corners.size();
        add({corners[(ear + count - 1) % count], corners[ear], corners[(ear + 1) % count]});
        corners.erase(corners.begin() + int(ear));
    }
    add(corners);
    return pieces;
}
