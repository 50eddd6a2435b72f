#include "engine/draw/Markup.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

#include <array>

namespace {

// The invisible character keeps the bracket from starting a tag.
constexpr std::string_view Shield = "<\u2060";
constexpr size_t MaxTagLength = std::string_view("<color=#RRGGBB>").size();

struct Tag {
    enum Kind { Bold, Underline, Colored, Break, Space };

    size_t begin, end; // position in the text
    Kind kind = Bold;
    bool closes = false;
    bool isValid = false; // needs no closing tag, or its matching tag was found
    Color color = {};
    float space = 0;
};

std::optional<Tag> ReadTag(std::string_view text, size_t begin) {
    const size_t closingBracket = text.substr(0, begin + MaxTagLength).find('>', begin);
    if (closingBracket == text.npos) return {};
    std::string_view name = text.substr(begin + 1, closingBracket - begin - 1);
    Tag tag{.begin = begin, .end = closingBracket + 1};
    if (name == "br") {
        tag.kind = Tag::Break;
        tag.isValid = true;
        return tag;
    }
    double space = 0;
    if (name.starts_with("space=") && ParseNumber(name.substr(6), space)) {
        tag.kind = Tag::Space;
        tag.space = float(space);
        tag.isValid = true;
        return tag;
    }

    tag.closes = name.starts_with('/');
    if (tag.closes) name.remove_prefix(1);
    if (name == "b") {
        tag.kind = Tag::Bold;
        return tag;
    }
    if (name == "u") {
        tag.kind = Tag::Underline;
        return tag;
    }
    tag.kind = Tag::Colored; // the only kind left
    if (tag.closes && name == "color") return tag;
    const bool opensColor = !tag.closes && name.starts_with("color=");
    if (!opensColor) return {};
    const std::optional<Color> color = ParseColor(name.substr(6));
    if (!color) return {};
    tag.color = *color;
    return tag;
}

std::vector<Tag> FindTags(std::string_view text) {
    std::vector<Tag> tags;
    // For each kind of tag that needs closing (bold, underlined, colored), the indices of those still open.
    std::array<std::vector<size_t>, 3> open;
    size_t begin = text.find('<');
    while (begin != text.npos) {
        std::optional<Tag> tag = ReadTag(text, begin);
        begin = text.find('<', tag ? tag->end : begin + 1);
        if (!tag) continue;
        if (tag->closes) {
            auto& openTags = open[tag->kind];
            if (openTags.empty()) continue; // there's nothing to close, so it's shown as text
            tags[openTags.back()].isValid = true;
            tag->isValid = true;
            openTags.pop_back();
        } else if (!tag->isValid) { // it only becomes valid once it's closed
            open[tag->kind].push_back(tags.size());
        }
        tags.push_back(*tag);
    }
    return tags;
}

// Adds text without tags, leaving out the invisible character behind each shielded bracket.
void AddText(std::string_view text, const TextRun::Look& look, std::vector<TextRun>& runs) {
    size_t bracket = text.find(Shield);
    while (bracket != text.npos) {
        const size_t bracketEnd = bracket + 1;
        runs.push_back({text.substr(0, bracketEnd), look});
        text.remove_prefix(bracket + Shield.size());
        bracket = text.find(Shield);
    }
    if (!text.empty()) runs.push_back({text, look});
}

} // namespace

std::vector<TextRun> ParseMarkup(std::string_view text) {
    std::vector<TextRun> runs;
    int boldTags = 0, underlineTags = 0; // how many are open
    std::vector<Color> colors;

    const auto currentLook = [&] {
        TextRun::Look look{.bold = boldTags > 0, .underlined = underlineTags > 0};
        if (!colors.empty()) look.color = colors.back();
        return look;
    };
    size_t textBegin = 0; // after the last tag
    for (const Tag& tag : FindTags(text)) {
        if (!tag.isValid) continue;
        AddText(text.substr(textBegin, tag.begin - textBegin), currentLook(), runs);
        textBegin = tag.end;
        switch (tag.kind) {
        case Tag::Bold:
            boldTags += tag.closes ? -1 : 1;
            break;
        case Tag::Underline:
            underlineTags += tag.closes ? -1 : 1;
            break;
        case Tag::Colored:
            if (tag.closes)
                colors.pop_back();
            else
                colors.push_back(tag.color);
            break;
        case Tag::Break:
            AddText("\n", currentLook(), runs);
            break;
        case Tag::Space:
            runs.push_back({.space = tag.space});
            break;
        }
    }
    AddText(text.substr(textBegin), currentLook(), runs);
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
