// RectAround: the bounding box of a set of points.
//
//     const Rect bounds = RectAround(mesh.vertices, &Mesh::Vertex::position);
#pragma once

#include "engine/base/Vector.h"

#include <functional>
#include <limits>

template <class Points, class Position = std::identity>
Rect RectAround(const Points& points, Position position = {}) {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    Vector2 min{infinity, infinity}, max{-infinity, -infinity};
    for (const auto& each : points) {
        const Vector2 point = std::invoke(position, each);
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    const bool isEmpty = min.x == infinity;
    return isEmpty ? Rect{} : Rect{min.x, min.y, max.x - min.x, max.y - min.y};
}
