// Points: places in a drawing, lines through many of them, and the paths that authors draw.
#pragma once

#include <cmath>
#include <string>
#include <vector>

constexpr double PointsPerUnit = 20; // of what the world shows, to a unit of it

struct Point {
    double x, y;
    bool operator==(const Point&) const = default;
    double To(Point other) const { return std::hypot(other.x - x, other.y - y); }
};
using Points = std::vector<Point>;

// On a curve, from 0 to 1. It leaves its start towards the first point between, and arrives from the second.
Point PointOnCurve(double share, Point start, Point first, Point second, Point end);

// A straight line, or a curve with two points between.
struct PathPart {
    Point start, end;
    Points between;
    bool continues; // where the part before has ended
};
// Throws what a path can't have.
std::vector<PathPart> ReadPath(const std::string& path);

double LengthOf(const Points& line);
// Points on the line, each so far from the last, from its start on.
Points Even(const Points& line, double step);
