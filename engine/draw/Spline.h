// A curve through points, each with tangents for the way in and the way out.
#pragma once

#include "engine/base/Fields.h"

struct SplinePoint {
    Vector2 position;
    Vector2 left, right;   // tangents, from the position towards the previous and the next point
    bool isBroken = false; // the tangents form a corner; if not, the left one points away from the right one
    float height = 1;      // height of a band along the curve

    FIELDS(position, left, right, isBroken, height)
};

class Spline {
public:
    static constexpr float MinDistance = 0.01f; // between neighbors

    size_t Count() const { return points.size(); }
    const SplinePoint& operator[](size_t index) const { return points.at(index); }
    void Set(size_t index, const SplinePoint& point);
    void Add(const SplinePoint& point) { Insert(Count(), point); }
    void Insert(size_t index, const SplinePoint& point); // throws invalid_argument if too near a neighbor
    void Remove(size_t index) { points.erase(points.begin() + ptrdiff_t(index)); }
    void Clear() { points.clear(); }

    // Progress goes from 0 to 1, with an equal share for each segment between two points.
    Vector2 At(float progress) const;

    // Points close enough together that straight lines between them look like the curve.
    struct Step {
        float distance; // along the curve
        Vector2 position;
        float height;
    };
    std::vector<Step> Steps() const;

    void Fields(Archive& archive);

private:
    std::vector<SplinePoint> points;
};
