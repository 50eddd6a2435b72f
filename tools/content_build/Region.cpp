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

// In world units
constexpr double PathPointInterval = 0.25;
constexpr double MinStoneDistance = 3.3; // so that fingers hit the right one
constexpr double FriendHalfWidth = 1, FriendHeight = 2.6;

// The path as short straight lines.
Points Flatten(const std::string& path) {
    Points points;
    for (auto& [start, end, between, continues] : ReadPath(path)) {
        const bool isFirst = points.empty(); // only this part may begin somewhere new
        if (between.empty() || continues == isFirst)
            throw std::invalid_argument("the path is one line: M where it begins, then only C");
        if (isFirst) points.push_back(start);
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
    bool isInRegion = false;
    for (auto lesson : document.document_element().children("LessonSO")) {
        // Only the first lesson of each region names it.
        if (auto newRegion = lesson.attribute("region")) isInRegion = newRegion.value() == region;
        if (isInRegion) ++count;
    }
    return count;
}

// Each lesson gets an equal stretch of the path, with its stone in the middle.
void CheckStones(const Points& path, size_t lessons) {
    auto stone = [&](size_t i) { return path[(2 * i + 1) * path.size() / (2 * lessons)]; };
    for (size_t i = 0; i < lessons; ++i)
        for (size_t other = 0; other < i; ++other)
            if (stone(i).DistanceTo(stone(other)) < MinStoneDistance * PointsPerUnit)
                throw std::invalid_argument(
                    fmt::format("the path is too short or too narrow for {} lessons: stones {} and {} touch",
                                lessons, other + 1, i + 1));
}

// Friends mustn't stand on the path, or on each other.
void CheckFriends(const Points& path, const Points& friends) {
    constexpr double halfWidth = FriendHalfWidth * PointsPerUnit, height = FriendHeight * PointsPerUnit;
    constexpr double spaceBelowFeet = 10;
    for (size_t i = 0; i < friends.size(); ++i) {
        const Point feet = friends[i];
        const std::string name = fmt::format("the friend at {} {}", feet.x, feet.y);
        for (size_t other = 0; other < i; ++other)
            if (feet.DistanceTo(friends[other]) < 2 * halfWidth)
                throw std::invalid_argument(name + " stands where another one does");
        for (Point point : path) {
            const bool overlapsInX = std::abs(point.x - feet.x) < halfWidth;
            const bool overlapsInY = point.y < feet.y + spaceBelowFeet && point.y > feet.y - height;
            if (overlapsInX && overlapsInY) throw std::invalid_argument(name + " stands in the way");
        }
    }
}

Point CenterOf(pugi::xml_node circle) {
    return {circle.attribute("cx").as_double(), circle.attribute("cy").as_double()};
}

} // namespace

void MakeRegion(Job& job) {
    const std::string source = job.Read(job.source);
    const pugi::xml_document picture = ParseDocument(job.source, source);
    const pugi::xml_node region = picture.document_element();
    const double height = region.attribute("height").as_double();
    auto inWorldUnits = [&](Point point) {
        return fmt::format("{:.3f} {:.3f}", point.x / PointsPerUnit, (height - point.y) / PointsPerUnit);
    };
    const auto pathLines = region.select_nodes("//*[@id='path']");
    if (pathLines.size() != 1) throw Broken(job.source, "a region has one path: a line with the id \"path\"");
    const pugi::xml_node pathLine = pathLines[0].node();

    std::string path, friends, props;
    try {
        const Points pathPoints =
            EvenlySpaced(Flatten(pathLine.attribute("d").value()), PathPointInterval * PointsPerUnit);
        for (Point point : pathPoints) path += "<Point>" + inWorldUnits(point) + "</Point>";
        Points friendPoints;
        for (auto circle : region.select_nodes("//circle[@class='friend']"))
            friendPoints.push_back(CenterOf(circle.node()));
        for (Point point : friendPoints) friends += "<Point>" + inWorldUnits(point) + "</Point>";
        CheckStones(pathPoints, LessonsIn(job.source.stem(), job));
        CheckFriends(pathPoints, friendPoints);
    } catch (const std::invalid_argument& error) {
        // Errors about friends say where they stand, so it's enough to give the path's line.
        throw Broken(job.source, source, size_t(pathLine.offset_debug()), error.what());
    }
    for (auto circle : region.select_nodes("//circle[@class='prop']")) {
        const std::string name = circle.node().attribute("data-prop").value();
        const auto prop = job.source.parent_path() / "../Props" / (name + ".xml");
        if (!exists(prop))
            throw Broken(job.source, source, size_t(circle.node().offset_debug()),
                         "there is no prop '" + name + "' in Map/Props");
        job.DependOn(prop); // so that its removal is noticed
        props += fmt::format("<MapProp prop=\"Map/Props/{}\" place=\"{}\"/>", name,
                             inWorldUnits(CenterOf(circle.node())));
    }
    job.Write(fmt::format(
        "<MapRegion size=\"{} {}\"><path>{}</path><friends>{}</friends><props>{}</props></MapRegion>",
        region.attribute("width").as_double() / PointsPerUnit, height / PointsPerUnit, path, friends, props));
}
