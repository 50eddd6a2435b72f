// Affine: moves, rotates and scales points, e.g. from an element to its parent or a page to the screen.
#pragma once

#include "engine/base/Vector.h"

#include <numbers>

struct Affine {
    Vector2 right{1, 0}, down{0, 1}; // where (1, 0) and (0, 1) go
    Vector2 origin;                  // where (0, 0) goes

    static Affine Move(Vector2 by) { return {{1, 0}, {0, 1}, by}; }
    static Affine Scale(Vector2 by) { return {{by.x, 0}, {0, by.y}, {}}; }
    static Affine Turn(float degrees) { // clockwise if y points down
        float angle = degrees * std::numbers::pi_v<float> / 180;
        float c = std::cos(angle), s = std::sin(angle);
        return {{c, s}, {-s, c}, {}};
    }

    bool operator==(const Affine&) const = default;
    Vector2 Direction(Vector2 v) const { return right * v.x + down * v.y; }
    Vector2 operator()(Vector2 point) const { return Direction(point) + origin; }
    Affine operator*(const Affine& inner) const { // applies inner first, then this one
        return {Direction(inner.right), Direction(inner.down), (*this)(inner.origin)};
    }

    float Determinant() const { return right.x * down.y - right.y * down.x; }
    Affine Inverse() const { // all zeros if this can't be inverted
        float d = Determinant();
        if (d == 0) return {{}, {}, {}};
        Affine inverse{{down.y / d, -right.y / d}, {-down.x / d, right.x / d}, {}};
        inverse.origin = -inverse.Direction(origin);
        return inverse;
    }

    // The bounding box of a transformed rectangle.
    Rect Bounds(const Rect& r) const {
        const Vector2 center = (*this)(r.Center());
        // Once turned, both sides of the rectangle add to the width of the box, and both to its height.
        const float width = std::abs(right.x) * r.width + std::abs(down.x) * r.height;
        const float height = std::abs(right.y) * r.width + std::abs(down.y) * r.height;
        return {center.x - width / 2, center.y - height / 2, width, height};
    }
};
