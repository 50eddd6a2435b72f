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

    // Returns the number or, if it's closer to 0 than Eps, Eps with the number's sign.
    static float GetNonZeroValue(float value);
    static Vector2 GetNonZeroVector(Vector2 point) {
        return {GetNonZeroValue(point.x), GetNonZeroValue(point.y)};
    }
    static Vector2 TransformPoint(Vector2 point, float degrees, Vector2 scale, Vector2 position);

    // Returns how far from linePoint the point is along an infinite line; negative if it's behind linePoint.
    // The direction may have any length.
    static float NearestPointOnLine(Vector2 linePoint, Vector2 lineDir, Vector2 point);
    static Vector2 NearestPointOnFiniteLine(Vector2 start, Vector2 end, Vector2 point);

    // Two points on the line through v1 that's perpendicular to the direction from v1 to v2. HalfSpace(first,
    // second, point) tells whether a point is past that line, on v2's side.
    static std::array<Vector2, 2> GetPerpendiculars(Vector2 v1, Vector2 v2);
    static bool HalfSpace(Vector2 first, Vector2 second, Vector2 point);
};
