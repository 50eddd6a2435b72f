#include "tools/content_build/Letters.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Points.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <fmt/format.h>
#include <iterator>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

constexpr double LegLength = 15, HalfLine = 13; // for letter characters
constexpr double CheckpointDistance = 20;       // for the ship that draws letters
constexpr double DotDistance = 14;              // for the crayon

struct Part : PathPart {
    double Length() const { return start.To(end); }
    bool IsDot() const { return between.empty() && Length() <= 2; }
    bool GoesBackOver(const Part& last) const {
        if (!continues || !between.empty() || !last.between.empty()) return false;
        const double along =
            (end.x - start.x) * (last.end.x - last.start.x) + (end.y - start.y) * (last.end.y - last.start.y);
        return along < -0.99 * Length() * last.Length();
    }
};

// The strokes for a finger to trace, in world units. Very short ones are treated as dots.
std::string StrokesOf(const std::vector<Part>& parts) {
    auto place = [](const char* name, Point point) {
        return fmt::format(" {}='{} {}'", name, point.x / PointsPerUnit, -point.y / PointsPerUnit);
    };
    std::string text;
    for (const Part& part : parts) {
        text += part.between.empty() ? "<Line" : "<Curve";
        if (part.continues) text += " ShouldContinue='true'";
        if (part.IsDot()) text += " TreatAsDot='true'";
        text += place("Start", part.start);
        if (!part.between.empty())
            text += place("StartTangent", part.between[0]) + place("EndTangent", part.between[1]);
        text += place("End", part.end) + "/>";
    }
    return text;
}

Points Flatten(const Part& part) {
    if (part.IsDot()) return {part.start};
    if (part.between.empty()) return {part.start, part.end};
    Points line;
    for (int i = 0; i <= 20; ++i)
        line.push_back(PointOnCurve(i / 20.0, part.start, part.between[0], part.between[1], part.end));
    return line;
}

// Whether the next line continues this one without a sharp turn.
bool IsStraightOn(const Points& line, const Points& next) {
    if (line.size() < 2 || next.size() < 2) return false;
    const Point a = line.end()[-2], b = line.back(), c = next[1];
    return (b.x - a.x) * (c.x - b.x) + (b.y - a.y) * (c.y - b.y) > 0.5 * a.To(b) * b.To(c);
}

// Checkpoints at regular intervals from the start of the path to its end, each rotated to face along it.
std::string CheckpointsOn(const Points& way) {
    auto checkpoint = [](Point at, Point from, Point to) {
        return fmt::format("<Object template='Minigames/Space Trace/Checkpoint' position='{:.4g} {:.4g}' "
                           "rotation='{:.4g}'/>",
                           at.x / PointsPerUnit, -at.y / PointsPerUnit,
                           std::atan2(from.x - to.x, from.y - to.y) * 180 / M_PI);
    };
    if (way.size() == 1) return checkpoint(way[0], {0, 1}, {0, 0});
    constexpr int steps = 4; // between two checkpoints
    const double length = LengthOf(way);
    const int last = std::max(1, int(std::lround(length / CheckpointDistance))) * steps;
    const Points points = Even(way, length / (last + 0.001));
    std::string text;
    for (int i = 0; i <= last; i += steps)
        text += checkpoint(points[size_t(i)], points[size_t(std::max(i - 1, 0))],
                           points[size_t(std::min(i + 1, last))]);
    return text;
}

// Splits the path at each sharp turn, such as where a stroke doubles back.
std::vector<Points> SmoothLinesOf(const std::vector<Part>& parts) {
    std::vector<Points> lines;
    for (const Part& part : parts) {
        const Points line = Flatten(part);
        if (part.continues && IsStraightOn(lines.back(), line))
            lines.back().insert(lines.back().end(), line.begin() + 1, line.end());
        else
            lines.push_back(line);
    }
    return lines;
}

// The strokes that a ship flies along.
std::string FlightsOf(const std::vector<Part>& parts) {
    std::string text;
    for (const Points& flight : SmoothLinesOf(parts))
        text += "<Object template='Minigames/Space Trace/Stroke'>" + CheckpointsOn(flight) + "</Object>";
    return text;
}

// Dots along each line without overlaps, as a path to draw with a round pen.
std::string DotsOf(const std::vector<Part>& parts) {
    Points dots;
    std::string text;
    for (const Points& line : SmoothLinesOf(parts)) {
        const double steps = std::max(1., std::round(LengthOf(line) / DotDistance));
        for (Point dot : Even(line, LengthOf(line) / (steps + 0.001))) {
            if (std::ranges::any_of(dots, [&](Point other) { return dot.To(other) < 0.75 * DotDistance; }))
                continue;
            dots.push_back(dot);
            text += fmt::format("M{0:.4g} {1:.4g} L{0:.4g} {1:.4g} ", dot.x, dot.y);
        }
    }
    return text;
}

// The path without the parts that double back, where dashes would fill each other's gaps.
std::string LineOf(std::vector<Part> parts) {
    for (size_t i = 1; i < parts.size(); ++i)
        if (parts[i].GoesBackOver(parts[i - 1]))
            parts.erase(parts.begin() + long(parts[i].Length() < parts[i - 1].Length() ? i : i - 1));
    std::string text;
    for (const Part& part : parts) {
        if (&part == &parts[0] || part.start != (&part - 1)->end)
            text += fmt::format("M{} {} ", part.start.x, part.start.y);
        text += part.between.empty() ? "L" : "C";
        for (Point point : part.between) text += fmt::format("{} {} ", point.x, point.y);
        text += fmt::format("{} {} ", part.end.x, part.end.y);
    }
    return text;
}

// Positions of a letter's body parts, in world units above the ground it stands on. The table gives them
// relative to the letter's line.
std::string BodyOf(const std::vector<Part>& parts, pugi::xml_node row) {
    double lowest = -1000;
    for (const Part& part : parts) lowest = std::max({lowest, part.start.y, part.end.y});
    const double ground = lowest + HalfLine + LegLength;
    auto place = [&](const char* name, double x, double y) {
        return fmt::format("--{}: {} {}; ", name, x / PointsPerUnit, (ground - y) / PointsPerUnit);
    };
    auto numbers = [&](const char* name, size_t count) {
        std::istringstream words(row.attribute(name).value());
        std::vector<double> all{std::istream_iterator<double>(words), {}};
        if (all.size() != count)
            throw std::invalid_argument(fmt::format(" needs {} numbers for its {}", count, name));
        return all;
    };
    const auto eyes = numbers("eyes", 4), arms = numbers("arms", 4), legs = numbers("legs", 2);
    // The touch area covers the whole letter, up to the top of its eyes. Letters on the map are half as
    // large.
    constexpr double perUnit = 2 * PointsPerUnit, eyeHeight = 32, eyeRadius = 16;
    const double height = (ground - std::min(eyes[1], eyes[3]) + eyeHeight) / perUnit;
    const double width = 2 * (std::max({-eyes[0], eyes[2], -legs[0], legs[1]}) + eyeRadius) / perUnit;
    return place("shape", 0, -40) + place("left-eye", eyes[0], eyes[1]) +
           place("right-eye", eyes[2], eyes[3]) + place("left-arm", arms[0], arms[1]) +
           place("right-arm", arms[2], arms[3]) + place("left-leg", legs[0], lowest + HalfLine) +
           place("right-leg", legs[1], lowest + HalfLine) +
           fmt::format("--ground: {}; --width: {}; --height: {}; --middle: {}; --hue: var(--{})",
                       ground / PointsPerUnit, std::max(2.6, width), height, height / 2,
                       row.attribute("hue").value());
}

struct Letter {
    std::string id, traced, dashed, variables;
    std::vector<Part> parts;
};

void EachLetter(const std::filesystem::path& file, const std::function<void(const Letter&)>& found) {
    const auto letters = file.parent_path() / "Letters.svg";
    const std::string text = Job{letters, {}}.Read(letters);
    const auto document = ParseDocument(letters, text);
    for (auto path : document.document_element().children("path")) {
        const std::string id = path.attribute("id").value();
        try {
            if (id.size() != 1 || !isalpha(id[0])) throw std::invalid_argument("its id isn't a letter");
            const char* size = isupper(id[0]) ? "uc" : "lc";
            Letter letter{.id = id,
                          .traced = fmt::format("{}_{}", size, id),
                          .dashed = fmt::format("{}-{}", size, char(tolower(id[0]))),
                          .variables = {},
                          .parts = {}};
            for (auto& part : ReadPath(path.attribute("d").value())) letter.parts.push_back({part});
            letter.variables =
                fmt::format("--letter: {}; --traced: {}; --dashed: {}; --line: {}; --dots: {}; --strokes: "
                            "{}; --flights: {}",
                            id, letter.traced, letter.dashed, LineOf(letter.parts), DotsOf(letter.parts),
                            StrokesOf(letter.parts), FlightsOf(letter.parts));
            found(letter);
        } catch (const std::invalid_argument& error) {
            throw Broken(letters, text, size_t(path.offset_debug()), error.what());
        }
    }
}

} // namespace

void EachTracedLetter(const std::filesystem::path& file, std::string_view, const OnLetter& found) {
    EachLetter(file, [&](const Letter& letter) { found(letter.traced, letter.variables); });
}

void EachDashedLetter(const std::filesystem::path& file, std::string_view, const OnLetter& found) {
    EachLetter(file, [&](const Letter& letter) { found(letter.dashed, letter.variables); });
}

void EachLetterCharacter(const std::filesystem::path& file, std::string_view, const OnLetter& found) {
    const auto table = file.parent_path() / "Characters.xml";
    const std::string text = Job{table, {}}.Read(table);
    const auto characters = ParseDocument(table, text);
    EachLetter(file, [&](const Letter& letter) {
        const auto row = characters.document_element().child(letter.id.c_str());
        try {
            found(letter.traced, letter.variables + "; " + BodyOf(letter.parts, row));
        } catch (const std::invalid_argument& error) {
            throw Broken(table, text, size_t(std::max<ptrdiff_t>(row.offset_debug(), 0)),
                         letter.id + error.what());
        }
    });
}
