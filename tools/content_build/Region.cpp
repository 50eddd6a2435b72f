#include "tools/content_build/Region.h"
#include "tools/content_build/Job.h"
#include <cmath>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <sstream>
#include <vector>

namespace {

constexpr double PointsPerUnit = 20; // of the picture, to a unit of the world
constexpr double Step = 0.25;        // between two points of the path, in units

struct Point {
    double x, y;
    double To(Point other) const { return std::hypot(other.x - x, other.y - y); }
};

// The path as short straight lines.
std::vector<Point> Flatten(const std::string& path) {
    std::istringstream words(path);
    auto next = [&] {
        Point point{};
        if (!(words >> point.x >> point.y)) throw std::invalid_argument("a number is missing in the path");
        return point;
    };
    std::vector<Point> points;
    for (char command; words >> command;) {
        if (command == 'M') {
            points.push_back(next());
        } else if (command == 'C' && !points.empty()) {
            const Point a = points.back(), b = next(), c = next(), d = next();
            for (int i = 1; i <= 100; ++i) {
                const double t = i / 100.0, s = 1 - t;
                auto mix = [&](double Point::*axis) {
                    return s * s * s * a.*axis + 3 * s * s * t * b.*axis + 3 * s * t * t * c.*axis +
                           t * t * t * d.*axis;
                };
                points.push_back({mix(&Point::x), mix(&Point::y)});
            }
        } else {
            throw std::invalid_argument("the path of a region begins with M and goes on with C alone");
        }
    }
    return points;
}

std::vector<Point> Even(const std::vector<Point>& points, double step) {
    std::vector<Point> even{points.front()};
    double left = step;
    for (size_t i = 1; i < points.size(); ++i) {
        Point from = points[i - 1];
        for (double way; (way = from.To(points[i])) >= left; left = step) {
            const double part = left / way;
            from = {from.x + (points[i].x - from.x) * part, from.y + (points[i].y - from.y) * part};
            even.push_back(from);
        }
        left -= from.To(points[i]);
    }
    return even;
}

} // namespace

void MakeRegion(Job& job) {
    const std::string source = job.Read(job.source);
    pugi::xml_document picture;
    picture.load_buffer(source.data(), source.size());
    const pugi::xml_node region = picture.document_element();
    const double height = region.attribute("height").as_double();
    auto unit = [&](Point point) {
        return fmt::format("{:.3f} {:.3f}", point.x / PointsPerUnit, (height - point.y) / PointsPerUnit);
    };
    std::string path, friends;
    const auto road =
        region.find_node([](auto node) { return node.attribute("id").value() == std::string_view("path"); });
    if (!road) throw Broken(job.source, "the region has no path: a line with the id \"path\"");
    try {
        for (Point point : Even(Flatten(road.attribute("d").value()), Step * PointsPerUnit))
            path += "<Point>" + unit(point) + "</Point>";
    } catch (const std::invalid_argument& error) {
        throw Broken(job.source, source, size_t(road.offset_debug()), error.what());
    }
    for (auto place : region.select_nodes("//circle[@class='friend']"))
        friends +=
            "<Point>" +
            unit({place.node().attribute("cx").as_double(), place.node().attribute("cy").as_double()}) +
            "</Point>";
    job.Write(fmt::format("<MapRegion size=\"{} {}\"><path>{}</path><friends>{}</friends></MapRegion>",
                          region.attribute("width").as_double() / PointsPerUnit, height / PointsPerUnit, path,
                          friends));
}
