#include "tools/content_build/Moves.h"
#include "engine/base/Text.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace {

struct Key {
    double time;
    bool isHit; // arrives and leaves at full speed, like a ball at the floor
    std::string value;
};

// "0.3 9, 0.5! 0" is 9 at 0.3 s, and falls to 0 by 0.5 s, where the exclamation mark stands for a hit. If
// there's no key at 0, the part starts as drawn.
std::vector<Key> ReadKeys(std::string_view text, const std::string& asDrawn) {
    std::vector<Key> keys;
    for (auto part : Split(text, ',')) {
        auto words = Words(part);
        Key key{};
        if (words.size() != 2)
            throw std::invalid_argument(fmt::format("'{}' isn't a time with a value", part));
        key.isHit = words[0].ends_with('!');
        if (key.isHit) words[0].remove_suffix(1);
        if (!ParseNumber(words[0], key.time) || (!keys.empty() && key.time <= keys.back().time))
            throw std::invalid_argument(fmt::format("'{}' isn't a time after the previous one", words[0]));
        key.value = words[1];
        keys.push_back(key);
    }
    if (keys[0].time > 0) keys.insert(keys.begin(), Key{0, false, asDrawn});
    return keys;
}

// Keys between which a value changes smoothly. It only comes to rest at both ends, and where it pauses or
// changes direction. At a hit, it arrives and leaves at full speed.
std::string SmoothKeys(const std::vector<Key>& keys, double factor) {
    std::vector<double> values;
    for (auto& key : keys) {
        double value = 0;
        if (!ParseNumber(key.value, value))
            throw std::invalid_argument(fmt::format("'{}' isn't a number", key.value));
        values.push_back(value);
    }
    auto averageSpeed = [&](size_t from) { // until the next key
        return (values[from + 1] - values[from]) / (keys[from + 1].time - keys[from].time);
    };
    std::string text;
    for (size_t i = 0; i < keys.size(); ++i) {
        const bool isFirst = i == 0, isLast = i + 1 == keys.size();
        const double speedBefore = isFirst ? 0 : averageSpeed(i - 1);
        const double speedAfter = isLast ? 0 : averageSpeed(i);
        double speedIn = 0, speedOut = 0;
        if (keys[i].isHit) {
            // Between two hits, the speed is constant. Towards any other key, the value slows down, so it has
            // to be faster than average here.
            const bool comesFromHit = !isFirst && keys[i - 1].isHit, goesToHit = !isLast && keys[i + 1].isHit;
            speedIn = comesFromHit ? speedBefore : 2 * speedBefore;
            speedOut = goesToHit ? speedAfter : 2 * speedAfter;
        } else if (speedBefore * speedAfter > 0) { // the value goes on in the same direction
            speedIn = 2 * speedBefore * speedAfter / (speedBefore + speedAfter); // closer to the slower one
            speedOut = speedIn;
        }
        auto scaled = [&](double value) { return value * factor + 0.0; }; // avoids -0
        text += fmt::format("<Key time=\"{:g}\" value=\"{:.4g}\" in=\"{:.4g}\" out=\"{:.4g}\"/>",
                            keys[i].time, scaled(values[i]), scaled(speedIn), scaled(speedOut));
    }
    return text;
}

// Keys that are 1 while a mood is shown, and 0 otherwise. One just before each change keeps the previous
// value, so that the mood switches instantly instead of fading.
std::string KeysForMood(const std::vector<Key>& keys, const std::string& mood) {
    constexpr double moment = 0.001;
    std::string text;
    for (size_t i = 0; i < keys.size(); ++i) {
        if (i > 0)
            text += fmt::format("<Key time=\"{:g}\" value=\"{}\"/>", keys[i].time - moment,
                                int(keys[i - 1].value == mood));
        text += fmt::format("<Key time=\"{:g}\" value=\"{}\"/>", keys[i].time, int(keys[i].value == mood));
    }
    return text;
}

std::string Track(std::string_view part, const char* value, const std::string& keys) {
    return fmt::format("<Track object=\"{}\" value=\"{}\">{}</Track>", part, value, keys);
}

// A value that a move can change.
struct Value {
    std::string_view name;
    std::vector<const char*> clipNames; // what it's called in an animation clip
    double factor;                      // from the drawing to the clip, where y grows upwards
    const char* asDrawn;                // its value in a part that looks as drawn
};
const Value values[] = {
    {"x", {"PositionX"}, 1 / PointsPerUnit, "0"},
    {"y", {"PositionY"}, -1 / PointsPerUnit, "0"},
    {"turn", {"Rotation"}, -1, "0"},
    {"wide", {"ScaleX"}, 1, "1"},
    {"high", {"ScaleY"}, 1, "1"},
    {"size", {"ScaleX", "ScaleY"}, 1, "1"},
    {"fade", {"Alpha"}, 1, "1"},
};

std::string MoodTracks(std::string_view part, std::string_view text, const std::vector<std::string>& moods) {
    if (moods.empty()) throw std::invalid_argument(fmt::format("{} has no moods", part));
    const auto keys = ReadKeys(text, moods[0]);
    for (auto& key : keys)
        if (!std::ranges::count(moods, key.value))
            throw std::invalid_argument(fmt::format("{} has no mood '{}'", part, key.value));
    std::string tracks;
    for (auto& mood : moods)
        tracks += Track(fmt::format("{} {}", part, mood), "Active", KeysForMood(keys, mood));
    return tracks;
}

std::string ValueTracks(std::string_view part, std::string_view name, std::string_view text) {
    auto value = std::ranges::find(values, name, &Value::name);
    if (value == std::end(values))
        throw std::invalid_argument(fmt::format("a part has no '{}' to move", name));
    const std::string keys = SmoothKeys(ReadKeys(text, value->asDrawn), value->factor);
    std::string tracks;
    for (const char* clipName : value->clipNames) tracks += Track(part, clipName, keys);
    return tracks;
}

using MoodsOfParts = std::map<std::string, std::vector<std::string>>;
using OnError = std::function<void(pugi::xml_node node, const std::string& error)>; // throws

std::string TracksOf(pugi::xml_node move, const MoodsOfParts& moodsOfParts, const OnError& fail) {
    std::string tracks;
    for (auto part : move.children()) {
        auto moods = moodsOfParts.find(part.name());
        if (moods == moodsOfParts.end()) fail(part, fmt::format("there is no part '{}'", part.name()));
        try {
            for (auto attribute : part.attributes()) {
                const bool isMood = attribute.name() == std::string_view("mood");
                if (isMood)
                    tracks += MoodTracks(part.name(), attribute.value(), moods->second);
                else
                    tracks += ValueTracks(part.name(), attribute.name(), attribute.value());
            }
        } catch (const std::invalid_argument& error) { fail(part, error.what()); }
    }
    return tracks;
}

} // namespace

std::string MakeMoves(pugi::xml_node figure, const MoodsOfParts& moodsOfParts, const OnError& fail) {
    std::string clips, mainStates, otherLayers;
    const std::string firstMove = figure.child("move").attribute("name").value();
    for (auto move : figure.children("move")) {
        const std::string name = move.attribute("name").value();
        const bool loops = move.attribute("loops").as_bool();
        clips +=
            fmt::format("<Clip name=\"{}\" loop=\"{}\" length=\"{}\"><tracks>{}</tracks></Clip>", name, loops,
                        move.attribute("seconds").as_double(), TracksOf(move, moodsOfParts, fail));

        std::string attributes = fmt::format("clip=\"{}\"", name); // of the move's <State>
        for (const char* attribute : {"on", "during"})
            if (auto given = move.attribute(attribute))
                attributes += fmt::format(" {}=\"{}\"", attribute, given.value());
        if (move.attribute("during")) { // plays on top of all others
            otherLayers += fmt::format("<Layer><State name=\"rest\"/><State {}/></Layer>", attributes);
            continue;
        }
        const bool ends = !loops && !move.attribute("stays").as_bool();
        if (ends) {
            const std::string next = move.attribute("then").as_string(firstMove.c_str());
            if (!figure.find_child_by_attribute("move", "name", next.c_str()))
                fail(move, fmt::format("there is no move '{}'", next));
            attributes += fmt::format(" next=\"{}\"", next);
        }
        mainStates += fmt::format("<State {}/>", attributes);
    }
    return fmt::format("<clips>{}</clips><layers><Layer>{}</Layer>{}</layers>", clips, mainStates,
                       otherLayers);
}
