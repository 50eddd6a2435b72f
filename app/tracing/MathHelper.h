// MathHelper: curves, and where a finger is beside a line.
#pragma once

#include "engine/base/Vector.h"

#include <array>

namespace Strokewise {
class Curve;
}

struct MathHelper {
    static constexpr float Eps = 1e-6f;

    // Of straight pieces, enough to look round.
    static int GetCurveSegmentsCount(const Strokewise::Curve& curve);
    static Vector2 CalculateCubicBezierPoint(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3);

    // The number itself, or the smallest one that still has a direction.
    static float GetNonZeroValue(float value);
    static Vector2 GetNonZeroVector(Vector2 point) {
        return {GetNonZeroValue(point.x), GetNonZeroValue(point.y)};
    }
    static Vector2 TransformPoint(Vector2 point, float rotation, Vector2 scale, Vector2 position);

    // How far along an endless line the point lies; behind its beginning it is negative.
    static float NearestPointOnLine(Vector2 linePoint, Vector2 lineDir, Vector2 point);
    static Vector2 NearestPointOnFiniteLine(Vector2 start, Vector2 end, Vector2 point);

    // Two points on the line that crosses the way to v2 at v1. A point that lies ahead, on the side of v2, is
    // in their half of the plane.
    static std::array<Vector2, 2> GetPerpendiculars(Vector2 v1, Vector2 v2);
    static bool HalfSpace(Vector2 v1, Vector2 v2, Vector2 v3);
};
