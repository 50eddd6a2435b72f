#include "engine/draw/Spline.h"
#include "engine/base/Maths.h"

#include <stdexcept>

namespace {
// The cubic Bézier curve between two neighboring points. Its handles pull it towards them as it leaves the
// first point and arrives at the second.
struct Piece {
    Vector2 from, leavingHandle, arrivingHandle, to;

    Piece(const SplinePoint& a, const SplinePoint& b)
        : from(a.position), leavingHandle(a.position + a.right), arrivingHandle(b.position + b.left),
          to(b.position) {}

    Vector2 At(float t) const {
        float rest = 1 - t;
        return from * (rest * rest * rest) + leavingHandle * (3 * rest * rest * t) +
               arrivingHandle * (3 * rest * t * t) + to * (t * t * t);
    }
    // In degrees. The curve never turns further than the lines from handle to handle.
    float MaxTurn() const {
        float turn = 0;
        Vector2 previous;
        for (Vector2 direction :
             {leavingHandle - from, arrivingHandle - leavingHandle, to - arrivingHandle}) {
            if (direction == Vector2{}) continue;
            if (previous != Vector2{}) turn += std::abs(SignedAngle(previous, direction));
            previous = direction;
        }
        return turn;
    }
};
} // namespace

// Unless the point is a corner, turns its left tangent to point away from the right one. Each keeps its
// length, and a missing one mirrors the other.
static SplinePoint WithSmoothTangents(SplinePoint point) {
    if (point.isBroken) return point;
    const bool hasLeft = point.left != Vector2{}, hasRight = point.right != Vector2{};
    if (!hasRight) point.right = -point.left;
    const float leftLength = hasLeft ? point.left.Length() : point.right.Length();
    point.left = -point.right.Normalized() * leftLength;
    return point;
}

void Spline::Fields(Archive& archive) {
    std::vector<SplinePoint> all = points;
    archive(Content, all);
    if (!archive.IsReading()) return;
    Clear();
    for (const SplinePoint& point : all) Add(point);
}

void Spline::Set(size_t index, const SplinePoint& point) { points.at(index) = WithSmoothTangents(point); }

void Spline::Insert(size_t index, const SplinePoint& point) {
    const auto isTooClose = [&](const SplinePoint& neighbor) {
        return (neighbor.position - point.position).Length() < MinDistance;
    };
    const bool hasPrevious = index > 0, hasNext = index < Count();
    if ((hasPrevious && isTooClose(points[index - 1])) || (hasNext && isTooClose(points[index])))
        throw std::invalid_argument("A spline point is too close to its neighbor");
    points.insert(points.begin() + ptrdiff_t(index), WithSmoothTangents(point));
}

Vector2 Spline::At(float progress) const {
    if (Count() < 2) return points.empty() ? Vector2{} : points[0].position;
    // `position` counts in points: 1.5 is halfway between the second and the third.
    const float position = std::clamp(progress, 0.f, 1.f) * float(Count() - 1);
    const size_t lastPiece = Count() - 2; // includes the last point, since no piece starts there
    const size_t piece = std::min(size_t(position), lastPiece);
    return Piece(points[piece], points[piece + 1]).At(position - float(piece));
}

std::vector<Spline::Step> Spline::Steps() const {
    std::vector<Step> steps;
    if (!points.empty()) steps.push_back({0, points[0].position, points[0].height});
    for (size_t i = 1; i < Count(); i++) {
        const SplinePoint &from = points[i - 1], &to = points[i];
        const Piece piece(from, to);
        const int count = std::clamp(int(piece.MaxTurn() / 3), 8, 60); // one for every 3 degrees
        for (int number = 1; number <= count; number++) {
            const Step& last = steps.back();
            const float progress = float(number) / float(count);
            const Vector2 position = piece.At(progress);
            const float distance = last.distance + (position - last.position).Length();
            steps.push_back({distance, position, Lerp(from.height, to.height, progress)});
        }
    }
    return steps;
}
