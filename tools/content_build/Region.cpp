#include "tools/content_build/Region.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Points.h"
#include "tools/content_build/Xml.h"
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>

namespace {

constexpr double Step = 0.25;                         // between points on the path, in units
constexpr double StoneApart = 3.3;                    // minimum distance, so fingers hit the right one
constexpr double FriendWidth = 1, FriendHeight = 2.6; // the path has to go around this

// The path as short straight lines.
Points Flatten(const std::string& path) {
    Points points;
    for (auto& [start, end, between, continues] : ReadPath(path)) {
        if (between.empty() || continues == points.empty())
            throw std::invalid_argument("the path is one line: M where it begins, then only C");
        if (points.empty()) points.push_back(start);
        for (int i = 1; i <= 100; ++i)
            points.push_back(PointOnCurve(i / 100.0, start, between[0], between[1], end));
    }
    return points;
}

// The number of lessons in a region, or 0 if the curriculum doesn't mention it.
size_t LessonsIn(const std::string& region, Job& job) {
    const auto curriculum = job.source.parent_path() / "../../Data/Curriculum.xml";
    if (!exists(curriculum)) return 0;
    const std::string text = job.Read(curriculum);
    pugi::xml_document document;
    document.load_buffer(text.data(), text.size());
    size_t count = 0;
    bool isHere = false;
    for (auto lesson : document.document_element().children("LessonSO")) {
        if (auto begins = lesson.attribute("region")) isHere = begins.value() == region;
        if (isHere) ++count;
    }
    return count;
}

// Each lesson gets an equal stretch of the path, with its stone in the middle.
void CheckStones(const Points& path, size_t lessons) {
    auto stone = [&](size_t i) { return path[(2 * i + 1) * path.size() / (2 * lessons)]; };
    for (size_t i = 0; i < lessons; ++i)
        for (size_t other = 0; other < i; ++other)
            if (stone(i).To(stone(other)) < StoneApart * PointsPerUnit)
                throw std::invalid_argument(
                    fmt::format("the path is too short or too narrow for {} lessons: stones {} and {} touch",
                                lessons, other + 1, i + 1));
}

void CheckFriends(const Points& path, const Points& friends) {
    for (const Point& place : friends) {
        const std::string who = fmt::format("the friend at {} {}", place.x, place.y);
        for (const Point& other : friends)
            if (&other < &place && place.To(other) < 2 * FriendWidth * PointsPerUnit)
                throw std::invalid_argument(who + " stands where another one does");
        for (Point point : path)
            if (std::abs(point.x - place.x) < FriendWidth * PointsPerUnit && point.y < place.y + 10 &&
                point.y > place.y - FriendHeight * PointsPerUnit)
                throw std::invalid_argument(who + " stands in the way");
    }
}

} // namespace

void MakeRegion(Job& job) {
    const std::string source = job.Read(job.source);
    const pugi::xml_document picture = ParseDocument(job.source, source);
    const pugi::xml_node region = picture.document_element();
    const double height = region.attribute("height").as_double();
    auto unit = [&](Point point) {
        return fmt::format("{:.3f} {:.3f}", point.x / PointsPerUnit, (height - point.y) / PointsPerUnit);
    };
    auto placeOf = [](pugi::xml_node dot) {
        return Point{dot.attribute("cx").as_double(), dot.attribute("cy").as_double()};
    };
    const auto roads = region.select_nodes("//*[@id='path']");
    if (roads.size() != 1) throw Broken(job.source, "a region has one path: a line with the id \"path\"");
    const pugi::xml_node road = roads[0].node();

    std::string path, friends, props;
    try {
        const auto points = Even(Flatten(road.attribute("d").value()), Step * PointsPerUnit);
        for (Point point : points) path += "<Point>" + unit(point) + "</Point>";
        Points places;
        for (auto dot : region.select_nodes("//circle[@class='friend']"))
            places.push_back(placeOf(dot.node()));
        for (Point place : places) friends += "<Point>" + unit(place) + "</Point>";
        CheckStones(points, LessonsIn(job.source.stem(), job));
        CheckFriends(points, places);
    } catch (const std::invalid_argument& error) {
        throw Broken(job.source, source, size_t(road.offset_debug()), error.what());
    }
    for (auto dot : region.select_nodes("//circle[@class='prop']")) {
        const std::string name = dot.node().attribute("data-prop").value();
        const auto prop = job.source.parent_path() / "../Props" / (name + ".xml");
        if (!exists(prop))
            throw Broken(job.source, source, size_t(dot.node().offset_debug()),
                         "there is no prop '" + name + "' in Map/Props");
        job.DependOn(prop); // so that its removal is noticed
        props +=
            fmt::format("<MapProp prop=\"Map/Props/{}\" place=\"{}\"/>", name, unit(placeOf(dot.node())));
    }
    job.Write(fmt::format(
        "<MapRegion size=\"{} {}\"><path>{}</path><friends>{}</friends><props>{}</props></MapRegion>",
        region.attribute("width").as_double() / PointsPerUnit, height / PointsPerUnit, path, friends, props));
}
