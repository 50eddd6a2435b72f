#include "app/tracing/MathHelper.h"

#include "app/tracing/Geometry.h"
#include "engine/base/Maths.h"

static constexpr float MinDirectionLength = 1e-5f;

int MathHelper::GetCurveSegmentsCount(const Strokewise::Curve& curve) {
    auto squaredLength = [](Vector2 vector) { return vector.Dot(vector); };
    const float sum = squaredLength(curve.StartTangent - curve.Start) +
                      squaredLength(curve.Start - curve.End) + squaredLength(curve.StartTangent - curve.End) +
                      squaredLength(curve.EndTangent - curve.StartTangent);
    return int(std::clamp(sum / 2, 16.f, 64.f));
}

Vector2 MathHelper::CalculateCubicBezierPoint(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3) {
    const float u = 1 - t;
    return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

float MathHelper::GetNonZeroValue(float value) {
    if (std::abs(value) > Eps) return value;
    return value >= 0 ? Eps : -Eps;
}

Vector2 MathHelper::TransformPoint(Vector2 point, float degrees, Vector2 scale, Vector2 position) {
    const Vector2 scaled = point * scale;
    const float sine = std::sin(degrees * Radians), cosine = std::cos(degrees * Radians);
    return position + Vector2{scaled.x * cosine - scaled.y * sine, scaled.x * sine + scaled.y * cosine};
}

float MathHelper::NearestPointOnLine(Vector2 linePoint, Vector2 lineDir, Vector2 point) {
    return lineDir.Length() < MinDirectionLength ? 0 : (point - linePoint).Dot(lineDir.Normalized());
}

Vector2 MathHelper::NearestPointOnFiniteLine(Vector2 start, Vector2 end, Vector2 point) {
    const Vector2 line = end - start;
    const float distance = std::clamp(NearestPointOnLine(start, line, point), 0.f, line.Length());
    return start + line.Normalized() * distance;
}

std::array<Vector2, 2> MathHelper::GetPerpendiculars(Vector2 v1, Vector2 v2) {
    const Vector2 line = v1 - v2;
    const Vector2 perpendicular = Vector2{line.y, -line.x} * line.Length();
    return {v1 + perpendicular, v1 - perpendicular};
}

bool MathHelper::HalfSpace(Vector2 first, Vector2 second, Vector2 point) {
    const Vector2 line = first - second, offset = point - second;
    return line.y * offset.x - line.x * offset.y > 0; // the sign of their cross product tells the side
}
