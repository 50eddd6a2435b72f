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

Collider::Shape Collider::ShapeIn(const Affine& fromObject) const {
    const float scale = std::max(fromObject.right.Length(), fromObject.down.Length());
    Shape shape{Corners(), Radius() * scale};
    for (Vector2& corner : shape.corners) corner = fromObject(corner + offset);
    return shape;
}

// Whether a ray that goes right from the point crosses a side.
static bool RayCrossesSide(Vector2 point, Vector2 from, Vector2 to) {
    const bool isBetweenEnds = (from.y > point.y) != (to.y > point.y); // in height
    if (!isBetweenEnds) return false;
    const float crossingX = from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y);
    return point.x < crossingX;
}

static float DistanceToSide(Vector2 point, Vector2 from, Vector2 to) {
    const Vector2 side = to - from;
    const float squaredLength = side.Dot(side);
    const float share = squaredLength > 0 ? (point - from).Dot(side) / squaredLength : 0;
    const Vector2 nearest = from + side * std::clamp(share, 0.f, 1.f);
    return (nearest - point).Length();
}

float Collider::DistanceTo(Vector2 point) const {
    const auto [corners, radius] = ShapeInWorld();
    float distance = std::numeric_limits<float>::infinity();
    bool isInside = false; // a ray from inside the shape crosses an odd number of sides
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vector2 from = corners[i], to = corners[(i + 1) % corners.size()];
        if (RayCrossesSide(point, from, to)) isInside = !isInside;
        distance = std::min(distance, DistanceToSide(point, from, to));
    }
    return isInside ? 0 : std::max(distance - radius, 0.f);
}

Rect Collider::Bounds() const {
    const auto [corners, radius] = ShapeInWorld();
    const Rect around = RectAround(corners);
    return {around.x - radius, around.y - radius, around.width + 2 * radius, around.height + 2 * radius};
}
