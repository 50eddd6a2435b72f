#include "engine/physics/Collider.h"

#include "engine/base/RectAround.h"

#include <limits>

COMPONENT(BoxCollider)
COMPONENT(CircleCollider)
COMPONENT(PolygonCollider)

void Collider::Fields(Archive& archive) { EACH_FIELD(archive, offset, isTrigger, friction, bounce); }

void BoxCollider::Fields(Archive& archive) {
    Collider::Fields(archive);
    EACH_FIELD(archive, size);
}

void CircleCollider::Fields(Archive& archive) {
    Collider::Fields(archive);
    EACH_FIELD(archive, radius);
}

void PolygonCollider::Fields(Archive& archive) {
    Collider::Fields(archive);
    EACH_FIELD(archive, points);
}

std::vector<Vector2> BoxCollider::Corners() const {
    Vector2 half = size / 2;
    return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
}

Collider::Shape Collider::In(const Affine& fromObject) const {
    Shape shape{Corners(), Radius() * std::max(fromObject.right.Length(), fromObject.down.Length())};
    for (Vector2& corner : shape.corners) corner = fromObject(corner + offset);
    return shape;
}

float Collider::DistanceTo(Vector2 point) const {
    const auto [corners, radius] = InWorld();
    float nearest = std::numeric_limits<float>::infinity();
    bool isInside = false;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vector2 from = corners[i], to = corners[(i + 1) % corners.size()], side = to - from;
        // A point is inside if a line from it to the far right crosses an odd number of sides.
        if ((from.y > point.y) != (to.y > point.y) &&
            point.x < from.x + side.x * (point.y - from.y) / (to.y - from.y))
            isInside = !isInside;
        float length = side.Dot(side);
        float share = length > 0 ? std::clamp((point - from).Dot(side) / length, 0.f, 1.f) : 0;
        nearest = std::min(nearest, (from + side * share - point).Length());
    }
    return isInside ? 0 : std::max(nearest - radius, 0.f);
}

Rect Collider::Bounds() const {
    const auto [corners, radius] = InWorld();
    const Rect around = RectAround(corners);
    return {around.x - radius, around.y - radius, around.width + 2 * radius, around.height + 2 * radius};
}
