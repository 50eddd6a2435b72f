// Points: positions in a drawing, polylines, and the paths that authors draw.
#pragma once

#include <cmath>
#include <string>
#include <vector>

constexpr double PointsPerUnit = 20; // drawing points per world unit

struct Point {
    double x, y;
    bool operator==(const Point&) const = default;
    double DistanceTo(Point other) const { return std::hypot(other.x - x, other.y - y); }
};
using Points = std::vector<Point>;

// The point at a fraction of a curve, from 0 to 1. `first` and `second` are the control points.
Point PointOnCurve(double share, Point start, Point first, Point second, Point end);

// A straight line, or a curve with two control points.
struct PathPart {
    Point start, end;
    Points between;
    bool continues; // starts where the previous part ended
};
// Throws if the path contains anything else.
std::vector<PathPart> ReadPath(const std::string& path);

double LengthOf(const Points& line);
// Points at regular intervals along the line, beginning at its start.
Points EvenlySpaced(const Points& line, double interval);
