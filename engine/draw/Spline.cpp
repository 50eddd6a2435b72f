#include "engine/draw/Spline.h"
#include "engine/base/Maths.h"

#include <stdexcept>

namespace {
// The cubic Bézier curve between two neighboring points.
struct Piece {
    Vector2 from, leaving, arriving, to;

    Piece(const SplinePoint& a, const SplinePoint& b)
        : from(a.position), leaving(a.position + a.right), arriving(b.position + b.left), to(b.position) {}

    Vector2 At(float t) const {
        float rest = 1 - t;
        return from * (rest * rest * rest) + leaving * (3 * rest * rest * t) + arriving * (3 * rest * t * t) +
               to * (t * t * t);
    }
    float Turn() const { // an upper limit, in degrees
        float turn = 0;
        Vector2 before;
        for (Vector2 way : {leaving - from, arriving - leaving, to - arriving}) {
            if (way == Vector2{}) continue;
            if (before != Vector2{}) turn += std::abs(SignedAngle(before, way));
            before = way;
        }
        return turn;
    }
};
} // namespace

// Unless the point is a corner, makes its tangents point in opposite directions.
static SplinePoint Joined(SplinePoint point) {
    if (point.isBroken) return point;
    if (point.right == Vector2{}) point.right = -point.left;
    float length = point.left == Vector2{} ? point.right.Length() : point.left.Length();
    point.left = -point.right.Normalized() * length;
    return point;
}

void Spline::Fields(Archive& archive) {
    std::vector<SplinePoint> all = points;
    archive(Content, all);
    if (!archive.IsReading()) return;
    Clear();
    for (const SplinePoint& point : all) Add(point);
}

void Spline::Set(size_t index, const SplinePoint& point) { points.at(index) = Joined(point); }

void Spline::Insert(size_t index, const SplinePoint& point) {
    for (size_t neighbor : {index - 1, index})
        if (neighbor < Count() && (points[neighbor].position - point.position).Length() < MinDistance)
            throw std::invalid_argument("A spline point is too close to its neighbor");
    points.insert(points.begin() + ptrdiff_t(index), Joined(point));
}

Vector2 Spline::At(float progress) const {
    if (Count() < 2) return points.empty() ? Vector2{} : points[0].position;
    const float place = std::clamp(progress, 0.f, 1.f) * float(Count() - 1);
    const size_t next = std::max(size_t(std::ceil(place)), size_t(1));
    return Piece(points[next - 1], points[next]).At(place - float(next - 1));
}

std::vector<Spline::Step> Spline::Steps() const {
    std::vector<Step> steps;
    if (!points.empty()) steps.push_back({0, points[0].position, points[0].height});
    for (size_t i = 1; i < Count(); i++) {
        const Piece piece(points[i - 1], points[i]);
        const int count = std::clamp(int(piece.Turn() / 3), 8, 60);
        for (int k = 1; k <= count; k++) {
            float part = float(k) / float(count);
            Vector2 position = piece.At(part);
            steps.push_back({steps.back().distance + (position - steps.back().position).Length(), position,
                             Lerp(points[i - 1].height, points[i].height, part)});
        }
    }
    return steps;
}
