// MathHelper: curves, and a finger's position relative to a line.
#pragma once

#include "engine/base/Vector.h"

#include <array>

namespace Strokewise {
class Curve;
}

struct MathHelper {
    static constexpr float Eps = 1e-6f;

    // How many straight segments the curve needs to look smooth.
    static int GetCurveSegmentsCount(const Strokewise::Curve& curve);
    static Vector2 CalculateCubicBezierPoint(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3);

    // The number itself, or Eps with its sign if it is closer to 0 than that.
    static float GetNonZeroValue(float value);
    static Vector2 GetNonZeroVector(Vector2 point) {
        return {GetNonZeroValue(point.x), GetNonZeroValue(point.y)};
    }
    static Vector2 TransformPoint(Vector2 point, float rotation, Vector2 scale, Vector2 position);

    // How far along an infinite line the point is; negative behind linePoint.
    static float NearestPointOnLine(Vector2 linePoint, Vector2 lineDir, Vector2 point);
    static Vector2 NearestPointOnFiniteLine(Vector2 start, Vector2 end, Vector2 point);

    // Two points on the line through v1 that's perpendicular to the direction from v1 to v2. HalfSpace(first,
    // second, point) tells whether a point is past that line, on v2's side.
    static std::array<Vector2, 2> GetPerpendiculars(Vector2 v1, Vector2 v2);
    static bool HalfSpace(Vector2 v1, Vector2 v2, Vector2 v3);
};
