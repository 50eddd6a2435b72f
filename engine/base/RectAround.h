// RectAround: the bounding box of a set of points.
//
//     const Rect bounds = RectAround(mesh.vertices, &Mesh::Vertex::position);
#pragma once

#include "engine/base/Vector.h"

#include <functional>
#include <limits>

template <class Points, class Place = std::identity> Rect RectAround(const Points& points, Place place = {}) {
    constexpr float far = std::numeric_limits<float>::infinity();
    Vector2 first{far, far}, last = -first;
    for (const auto& each : points) {
        const Vector2 point = std::invoke(place, each);
        first = {std::min(first.x, point.x), std::min(first.y, point.y)};
        last = {std::max(last.x, point.x), std::max(last.y, point.y)};
    }
    return first.x == far ? Rect{} : Rect{first.x, first.y, last.x - first.x, last.y - first.y};
}
