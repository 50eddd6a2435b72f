#include "engine/draw/Markup.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

#include <array>

namespace {

// The invisible character keeps the bracket from starting a tag.
constexpr std::string_view Shield = "<\u2060";
constexpr size_t LongestTag = std::string_view("<color=#RRGGBB>").size();

struct Tag {
    enum Kind { Bold, Underline, Colored, Break, Space };

    size_t begin, end; // position in the text
    Kind kind;
    bool closes = false;
    bool counts = false; // its matching tag was found
    Color color = {};
    float space = 0;
};

std::optional<Tag> ReadTag(std::string_view text, size_t begin) {
    size_t length = text.substr(begin, LongestTag).find('>');
    if (length == text.npos) return {};
    std::string_view name = text.substr(begin + 1, length - 1);
    Tag tag{begin, begin + length + 1, Tag::Bold};
    if (name == "br") {
        tag.kind = Tag::Break;
        tag.counts = true;
        return tag;
    }
    double space = 0;
    if (name.starts_with("space=") && ParseNumber(name.substr(6), space)) {
        tag.kind = Tag::Space;
        tag.space = float(space);
        tag.counts = true;
        return tag;
    }
    tag.closes = name.starts_with('/');
    if (tag.closes) name.remove_prefix(1);
    if (name == "b") return tag;
    tag.kind = Tag::Underline;
    if (name == "u") return tag;
    tag.kind = Tag::Colored;
    if (tag.closes && name == "color") return tag;
    if (tag.closes || !name.starts_with("color=")) return {};
    auto color = ParseColor(name.substr(6));
    if (!color) return {};
    tag.color = *color;
    return tag;
}

std::vector<Tag> FindTags(std::string_view text) {
    std::vector<Tag> tags;
    std::array<std::vector<size_t>, 3> open;
    for (size_t at = 0; (at = text.find('<', at)) != text.npos;) {
        auto tag = ReadTag(text, at);
        at = tag ? tag->end : at + 1;
        if (!tag) continue;
        if (tag->closes) {
            auto& openers = open[tag->kind];
            if (openers.empty()) continue;
            tags[openers.back()].counts = tag->counts = true;
            openers.pop_back();
        } else if (tag->kind < Tag::Break) {
            open[tag->kind].push_back(tags.size());
        }
        tags.push_back(*tag);
    }
    return tags;
}

} // namespace

std::vector<TextRun> ParseMarkup(std::string_view text) {
    std::vector<TextRun> runs;
    int bold = 0, underlined = 0;
    std::vector<Color> colors;
    size_t written = 0;

    auto write = [&](std::string_view part) {
        TextRun::Look look{bold > 0, underlined > 0, {}};
        if (!colors.empty()) look.color = colors.back();
        for (size_t shielded; (shielded = part.find(Shield)) != part.npos;) {
            runs.push_back({part.substr(0, shielded + 1), look});
            part.remove_prefix(shielded + Shield.size());
        }
        if (!part.empty()) runs.push_back({part, look});
    };
    for (const Tag& tag : FindTags(text)) {
        if (!tag.counts) continue;
        write(text.substr(written, tag.begin - written));
        written = tag.end;
        int change = tag.closes ? -1 : 1;
        switch (tag.kind) {
        case Tag::Bold:
            bold += change;
            break;
        case Tag::Underline:
            underlined += change;
            break;
        case Tag::Colored:
            tag.closes ? colors.pop_back() : colors.push_back(tag.color);
            break;
        case Tag::Break:
            write("\n");
            break;
        case Tag::Space:
            runs.push_back({.space = tag.space});
            break;
        }
    }
    write(text.substr(written));
    return runs;
}

std::string Literal(std::string_view text) {
    std::string literal;
    for (char c : text) {
        if (c == '<')
            literal += Shield;
        else
            literal += c;
    }
    return literal;
}
