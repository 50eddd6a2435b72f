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

constexpr double LegLength = 15;          // of letter characters
constexpr double HalfLine = 13;           // half the thickness of the lines in Character.svg
constexpr double CheckpointDistance = 20; // for the ship that draws letters
constexpr double DotDistance = 14;        // for the crayon

double DotProduct(Point from, Point to, Point otherFrom, Point otherTo) {
    return (to.x - from.x) * (otherTo.x - otherFrom.x) + (to.y - from.y) * (otherTo.y - otherFrom.y);
}

struct Part : PathPart {
    double Length() const { return start.DistanceTo(end); }
    bool IsLine() const { return between.empty(); }
    bool IsDot() const { return IsLine() && Length() <= 2; }
    // Whether this line runs back along the previous one, in the opposite direction.
    bool DoublesBackOn(const Part& previous) const {
        if (!continues || !IsLine() || !previous.IsLine()) return false;
        return DotProduct(start, end, previous.start, previous.end) < -0.99 * Length() * previous.Length();
    }
};

// The strokes for a finger to trace, in world units. Very short ones are treated as dots.
std::string StrokesOf(const std::vector<Part>& parts) {
    auto attribute = [](const char* name, Point point) {
        return fmt::format(" {}='{} {}'", name, point.x / PointsPerUnit, -point.y / PointsPerUnit);
    };
    std::string text;
    for (const Part& part : parts) {
        text += part.IsLine() ? "<Line" : "<Curve";
        if (part.continues) text += " ShouldContinue='true'";
        if (part.IsDot()) text += " TreatAsDot='true'";
        text += attribute("Start", part.start);
        if (!part.IsLine())
            text += attribute("StartTangent", part.between[0]) + attribute("EndTangent", part.between[1]);
        text += attribute("End", part.end) + "/>";
    }
    return text;
}

Points Flatten(const Part& part) {
    if (part.IsDot()) return {part.start};
    if (part.IsLine()) return {part.start, part.end};
    Points line;
    for (int i = 0; i <= 20; ++i)
        line.push_back(PointOnCurve(i / 20.0, part.start, part.between[0], part.between[1], part.end));
    return line;
}

// Whether the next line continues this one, turning by less than 60 degrees.
bool ContinuesSmoothly(const Points& line, const Points& next) {
    if (line.size() < 2 || next.size() < 2) return false;
    const Point before = line.end()[-2], joint = line.back(), after = next[1];
    return DotProduct(before, joint, joint, after) > 0.5 * before.DistanceTo(joint) * joint.DistanceTo(after);
}

// Divides the line into this many equal parts, and returns their ends. The parts are a tiny bit too short, so
// that rounding errors can't drop the last point.
Points DividedInto(double parts, const Points& line) {
    return EvenlySpaced(line, LengthOf(line) / (parts + 0.001));
}

// Checkpoints at regular intervals from the start of the path to its end, each rotated to face along it.
// Without a rotation, they face up.
std::string CheckpointsOn(const Points& path) {
    auto checkpoint = [](Point position, Point before, Point after) {
        return fmt::format("<Object template='Minigames/Space Trace/Checkpoint' position='{:.4g} {:.4g}' "
                           "rotation='{:.4g}'/>",
                           position.x / PointsPerUnit, -position.y / PointsPerUnit,
                           std::atan2(before.x - after.x, before.y - after.y) * 180 / M_PI);
    };
    if (path.size() == 1) return checkpoint(path[0], {0, 1}, {0, 0}); // a dot isn't rotated
    const int gaps = std::max(1, int(std::lround(LengthOf(path) / CheckpointDistance)));
    constexpr int pointsPerGap = 4; // those just before and after a checkpoint show its direction
    const int last = gaps * pointsPerGap;
    const Points points = DividedInto(last, path);
    std::string text;
    for (int i = 0; i <= last; i += pointsPerGap) {
        const int before = std::max(i - 1, 0), after = std::min(i + 1, last);
        text += checkpoint(points[size_t(i)], points[size_t(before)], points[size_t(after)]);
    }
    return text;
}

// Splits the path at each sharp turn, such as where a stroke doubles back.
std::vector<Points> SmoothLinesOf(const std::vector<Part>& parts) {
    std::vector<Points> lines;
    for (const Part& part : parts) {
        const Points line = Flatten(part);
        if (part.continues && ContinuesSmoothly(lines.back(), line))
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
        const double gaps = std::max(1., std::round(LengthOf(line) / DotDistance));
        for (Point dot : DividedInto(gaps, line)) {
            const auto overlaps = [&](Point other) { return dot.DistanceTo(other) < 0.75 * DotDistance; };
            if (std::ranges::any_of(dots, overlaps)) continue;
            dots.push_back(dot);
            text += fmt::format("M{0:.4g} {1:.4g} L{0:.4g} {1:.4g} ", dot.x, dot.y);
        }
    }
    return text;
}

// The path without the parts that double back, where dashes would fill each other's gaps.
std::string LineOf(std::vector<Part> parts) {
    for (size_t i = 1; i < parts.size(); ++i) {
        if (!parts[i].DoublesBackOn(parts[i - 1])) continue;
        const size_t shorter = parts[i].Length() < parts[i - 1].Length() ? i : i - 1;
        // The parts on both sides of the gap aren't compared: no letter has a line that's drawn three times.
        parts.erase(parts.begin() + long(shorter));
    }
    std::string text;
    for (size_t i = 0; i < parts.size(); ++i) {
        const Part& part = parts[i];
        if (i == 0 || part.start != parts[i - 1].end)
            text += fmt::format("M{} {} ", part.start.x, part.start.y);
        text += part.IsLine() ? "L" : "C";
        for (Point point : part.between) text += fmt::format("{} {} ", point.x, point.y);
        text += fmt::format("{} {} ", part.end.x, part.end.y);
    }
    return text;
}

// Reads a list of numbers from a row of the table of letter characters.
std::vector<double> NumbersIn(pugi::xml_node row, const char* attribute, size_t count) {
    std::istringstream words(row.attribute(attribute).value());
    std::vector<double> numbers{std::istream_iterator<double>(words), {}};
    if (numbers.size() != count)
        throw std::invalid_argument(fmt::format("needs {} numbers for its {}", count, attribute));
    return numbers;
}

// Positions of a letter's body parts, in world units above the ground it stands on. In the table and the
// drawing, they're in points from the middle of the letter's baseline, with y down.
std::string BodyOf(const std::vector<Part>& parts, pugi::xml_node row) {
    double lowest = -1000; // higher than any letter
    for (const Part& part : parts) lowest = std::max({lowest, part.start.y, part.end.y});
    const double hips = lowest + HalfLine, ground = hips + LegLength;
    const auto eyes = NumbersIn(row, "eyes", 4), arms = NumbersIn(row, "arms", 4),
               legs = NumbersIn(row, "legs", 2);
    auto position = [&](const char* name, double x, double y) {
        return fmt::format("--{}: {} {}; ", name, x / PointsPerUnit, (ground - y) / PointsPerUnit);
    };
    constexpr double shapeCenter = -40; // in the middle of Character.svg and Rim.svg
    const std::string positions = position("shape", 0, shapeCenter) + position("left-eye", eyes[0], eyes[1]) +
                                  position("right-eye", eyes[2], eyes[3]) +
                                  position("left-arm", arms[0], arms[1]) +
                                  position("right-arm", arms[2], arms[3]) +
                                  position("left-leg", legs[0], hips) + position("right-leg", legs[1], hips);

    // The touch area covers the whole letter, up to the top of its eyes. On the map, letters are half as
    // large as in their drawings.
    constexpr double perUnit = 2 * PointsPerUnit, eyeHeight = 32, eyeRadius = 16;
    constexpr double minWidth = 2.6; // so that even an l is easy to hit
    const double height = (ground - std::min(eyes[1], eyes[3]) + eyeHeight) / perUnit;
    const double halfWidth = std::max({-eyes[0], eyes[2], -legs[0], legs[1]}) + eyeRadius;
    return positions + fmt::format("--ground: {}; --width: {}; --height: {}; --middle: {}; --hue: var(--{})",
                                   ground / PointsPerUnit, std::max(minWidth, 2 * halfWidth / perUnit),
                                   height, height / 2, row.attribute("hue").value());
}

struct Letter {
    std::string id;             // "A"
    std::string traced, dashed; // its names in paths: "uc_A" and "uc-a"
    std::string variables;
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
            const auto offset = size_t(std::max<ptrdiff_t>(row.offset_debug(), 0)); // -1 if there is no row
            throw Broken(table, text, offset, fmt::format("{} {}", letter.id, error.what()));
        }
    });
}
