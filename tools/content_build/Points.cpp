#include "tools/content_build/Points.h"

#include <fmt/format.h>
#include <sstream>
#include <stdexcept>

Point PointOnCurve(double share, Point start, Point first, Point second, Point end) {
    const double t = share, s = 1 - t;
    auto mix = [&](double Point::*axis) {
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
    Point place{};
    bool continues = false;
    for (char command; words >> command; continues = command != 'M') {
        if (command != 'M' && command != 'L' && command != 'C')
            throw std::invalid_argument(fmt::format("a path has no '{}' here, only M, L and C", command));
        Points between;
        if (command == 'C') between = {next(), next()};
        const Point end = next();
        if (command != 'M') parts.push_back({place, end, between, continues});
        place = end;
    }
    return parts;
}

double LengthOf(const Points& line) {
    double length = 0;
    for (size_t i = 1; i < line.size(); ++i) length += line[i - 1].To(line[i]);
    return length;
}

Points Even(const Points& line, double step) {
    if (line.empty()) throw std::invalid_argument("the path is empty");
    Points even{line.front()};
    double left = step;
    for (size_t i = 1; i < line.size(); ++i) {
        Point from = line[i - 1];
        for (double way; (way = from.To(line[i])) >= left; left = step) {
            const double part = left / way;
            from = {from.x + (line[i].x - from.x) * part, from.y + (line[i].y - from.y) * part};
            even.push_back(from);
        }
        left -= from.To(line[i]);
    }
    return even;
}
