#include "tools/content_build/Points.h"

#include <fmt/format.h>
#include <sstream>
#include <stdexcept>

Point PointOnCurve(double share, Point start, Point first, Point second, Point end) {
    const double t = share, s = 1 - t;
    auto mix = [&](double Point::* axis) {
        return s * s * s * start.*axis + 3 * s * s * t * first.*axis + 3 * s * t * t * second.*axis +
               t * t * t * end.*axis;
    };
    return {mix(&Point::x), mix(&Point::y)};
}

std::vector<PathPart> ReadPath(const std::string& path) {
    std::istringstream words(path);
    auto next = [&] {
        Point point{};
        if (!(words >> point.x >> point.y)) throw std::invalid_argument("a number is missing in the path");
        return point;
    };
    std::vector<PathPart> parts;
    Point start{};
    bool continues = false;
    char command;
    while (words >> command) {
        if (command != 'M' && command != 'L' && command != 'C')
            throw std::invalid_argument(fmt::format("a path has no '{}' here, only M, L and C", command));
        Points between;
        if (command == 'C') between = {next(), next()};
        const Point end = next();
        const bool isDrawn = command != 'M';
        if (isDrawn) parts.push_back({start, end, between, continues});
        start = end;
        continues = isDrawn;
    }
    return parts;
}

double LengthOf(const Points& line) {
    double length = 0;
    for (size_t i = 1; i < line.size(); ++i) length += line[i - 1].DistanceTo(line[i]);
    return length;
}

Points EvenlySpaced(const Points& line, double interval) {
    if (line.empty()) throw std::invalid_argument("the path is empty");
    Points points{line.front()};
    double untilNextPoint = interval;
    for (size_t i = 1; i < line.size(); ++i) {
        const Point end = line[i];
        Point position = line[i - 1];
        while (position.DistanceTo(end) >= untilNextPoint) {
            const double share = untilNextPoint / position.DistanceTo(end);
            position = {position.x + (end.x - position.x) * share, position.y + (end.y - position.y) * share};
            points.push_back(position);
            untilNextPoint = interval;
        }
        untilNextPoint -= position.DistanceTo(end);
    }
    return points;
}
