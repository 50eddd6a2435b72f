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

// "0.3 9, 0.5! 0" is 9 at 0.3 s, and falls to 0 by 0.5 s. If there's no key at 0, the part starts as drawn.
std::vector<Key> ReadKeys(std::string_view text, const std::string& asDrawn) {
    std::vector<Key> keys;
    for (auto part : Split(text, ',')) {
        auto words = Words(part);
        Key key{};
        if (words.size() != 2)
            throw std::invalid_argument(fmt::format("'{}' isn't a time with a value", part));
        if (words[0].ends_with('!')) key.isHit = true, words[0].remove_suffix(1);
        if (!ParseNumber(words[0], key.time) || (!keys.empty() && key.time <= keys.back().time))
            throw std::invalid_argument(fmt::format("'{}' isn't a time after the previous one", words[0]));
        key.value = words[1];
        keys.push_back(key);
    }
    if (keys[0].time > 0) keys.insert(keys.begin(), Key{0, false, asDrawn});
    return keys;
}

// Interpolates smoothly, coming to rest only where the value changes direction.
std::string Curved(const std::vector<Key>& keys, double factor) {
    std::vector<double> values;
    for (auto& key : keys)
        if (!ParseNumber(key.value, values.emplace_back()))
            throw std::invalid_argument(fmt::format("'{}' isn't a number", key.value));
    auto slope = [&](size_t from) {
        return (values[from + 1] - values[from]) / (keys[from + 1].time - keys[from].time);
    };
    std::string text;
    for (size_t i = 0; i < keys.size(); ++i) {
        const double before = i > 0 ? slope(i - 1) : 0, after = i + 1 < keys.size() ? slope(i) : 0;
        double in = before * after > 0 ? 2 * before * after / (before + after) : 0, out = in;
        if (keys[i].isHit) {
            in = i > 0 && keys[i - 1].isHit ? before : 2 * before;
            out = i + 1 < keys.size() && keys[i + 1].isHit ? after : 2 * after;
        }
        auto number = [&](double value) { return value * factor + 0.0; }; // avoids -0
        text += fmt::format("<Key time=\"{:g}\" value=\"{:.4g}\" in=\"{:.4g}\" out=\"{:.4g}\"/>",
                            keys[i].time, number(values[i]), number(in), number(out));
    }
    return text;
}

// Whether a mood is shown. It switches instantly at each key.
std::string Switched(const std::vector<Key>& keys, const std::string& mood) {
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

struct Value {
    std::string_view name;
    std::vector<const char*> animates;
    double factor;
    const char* asDrawn;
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

std::string TracksOf(std::string_view part, pugi::xml_attribute attribute,
                     const std::vector<std::string>& moods) {
    const std::string_view name = attribute.name();
    std::string text;
    if (name == "mood") {
        if (moods.empty()) throw std::invalid_argument(fmt::format("{} has no moods", part));
        const auto keys = ReadKeys(attribute.value(), moods[0]);
        for (auto& key : keys)
            if (!std::ranges::count(moods, key.value))
                throw std::invalid_argument(fmt::format("{} has no mood '{}'", part, key.value));
        for (auto& mood : moods)
            text += Track(fmt::format("{} {}", part, mood), "Active", Switched(keys, mood));
        return text;
    }
    auto value = std::ranges::find(values, name, &Value::name);
    if (value == std::end(values))
        throw std::invalid_argument(fmt::format("a part has no '{}' to move", name));
    const std::string keys = Curved(ReadKeys(attribute.value(), value->asDrawn), value->factor);
    for (const char* animated : value->animates) text += Track(part, animated, keys);
    return text;
}

} // namespace

std::string MakeMoves(pugi::xml_node figure,
                      const std::map<std::string, std::vector<std::string>>& moodsOfParts,
                      const std::function<void(pugi::xml_node, const std::string&)>& fail) {
    std::string clips, main, over;
    const std::string rest = figure.child("move").attribute("name").value();
    for (auto move : figure.children("move")) {
        const std::string name = move.attribute("name").value();
        std::string tracks;
        for (auto part : move.children()) {
            auto moods = moodsOfParts.find(part.name());
            if (moods == moodsOfParts.end()) fail(part, fmt::format("there is no part '{}'", part.name()));
            try {
                for (auto attribute : part.attributes())
                    tracks += TracksOf(part.name(), attribute, moods->second);
            } catch (const std::invalid_argument& error) { fail(part, error.what()); }
        }
        const bool loops = move.attribute("loops").as_bool();
        clips += fmt::format("<Clip name=\"{}\" loop=\"{}\" length=\"{}\"><tracks>{}</tracks></Clip>", name,
                             loops, move.attribute("seconds").as_double(), tracks);
        std::string state = fmt::format("<State clip=\"{}\"", name);
        for (const char* attribute : {"on", "during"})
            if (auto given = move.attribute(attribute))
                state += fmt::format(" {}=\"{}\"", attribute, given.value());
        if (move.attribute("during")) {
            over += fmt::format("<Layer><State name=\"rest\"/>{}/></Layer>", state);
            continue;
        }
        if (!loops && !move.attribute("stays").as_bool()) {
            const std::string then = move.attribute("then").as_string(rest.c_str());
            if (!figure.find_child_by_attribute("move", "name", then.c_str()))
                fail(move, fmt::format("there is no move '{}'", then));
            state += fmt::format(" next=\"{}\"", then);
        }
        main += state + "/>";
    }
    return fmt::format("<clips>{}</clips><layers><Layer>{}</Layer>{}</layers>", clips, main, over);
}
