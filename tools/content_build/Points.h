// Points: places in a drawing, and lines through many of them.
#pragma once

#include <cmath>
#include <vector>

struct Point {
    double x, y;
    bool operator==(const Point&) const = default;
    double To(Point other) const { return std::hypot(other.x - x, other.y - y); }
};
using Points = std::vector<Point>;

// On a curve, from 0 to 1. It leaves its start towards the first point between, and arrives from the second.
Point PointOnCurve(double share, Point start, Point first, Point second, Point end);

double LengthOf(const Points& line);
// Points on the line, each so far from the last, from its start on.
Points Even(const Points& line, double step);
