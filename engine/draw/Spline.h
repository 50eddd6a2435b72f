// A curve through points, each of which says how it is reached and left.
#pragma once

#include "engine/base/Fields.h"

struct SplinePoint {
    Vector2 position;
    Vector2 left, right;   // tangents, from the position towards the point before and the one after
    bool isBroken = false; // the tangents part in a corner; otherwise the left one follows the right one
    float height = 1;      // of a band along the curve

    FIELDS(position, left, right, isBroken, height)
};

class Spline {
public:
    static constexpr float LeastDistance = 0.01f; // between neighbours

    size_t Count() const { return points.size(); }
    const SplinePoint& operator[](size_t index) const { return points.at(index); }
    void Set(size_t index, const SplinePoint& point);
    void Add(const SplinePoint& point) { Insert(Count(), point); }
    void Insert(size_t index,
                const SplinePoint& point); // throws std::invalid_argument too near to a neighbour
    void Remove(size_t index) { points.erase(points.begin() + ptrdiff_t(index)); }
    void Clear() { points.clear(); }

    // By progress, from 0 to 1, of which each piece between two points has an equal share.
    Vector2 At(float progress) const;

    // So close together that straight lines between them look like the curve.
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
