#include "engine/draw/Markup.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

#include <array>

namespace {

// Literal puts an invisible character behind each bracket to keep it from starting a tag. ParseMarkup leaves
// that character out again.
constexpr std::string_view ShieldedBracket = "<\u2060";
constexpr size_t MaxTagLength = std::string_view("<color=#RRGGBB>").size();

struct Tag {
    enum Kind { Bold, Underline, Colored, Break, Space }; // those with a closing tag come first
    static constexpr size_t KindsWithClosingTag = 3;

    size_t begin = 0, end = 0; // position in the text
    Kind kind = Bold;
    bool closes = false;
    bool takesEffect = false; // if not, the tag is shown as text, since its counterpart is missing
    Color color = {};
    float space = 0;
};

// Takes the text between the brackets. The returned tag has no position yet.
std::optional<Tag> ParseTag(std::string_view content) {
    if (content == "br") return Tag{.kind = Tag::Break, .takesEffect = true};
    double space = 0;
    if (content.starts_with("space=") && ParseNumber(content.substr(6), space))
        return Tag{.kind = Tag::Space, .takesEffect = true, .space = float(space)};

    if (content == "b") return Tag{.kind = Tag::Bold};
    if (content == "/b") return Tag{.kind = Tag::Bold, .closes = true};
    if (content == "u") return Tag{.kind = Tag::Underline};
    if (content == "/u") return Tag{.kind = Tag::Underline, .closes = true};
    if (content == "/color") return Tag{.kind = Tag::Colored, .closes = true};
    if (!content.starts_with("color=")) return {};
    const std::optional<Color> color = ParseColor(content.substr(6));
    if (!color) return {};
    return Tag{.kind = Tag::Colored, .color = *color};
}

// Returns nothing if the bracket at `begin` doesn't start a tag.
std::optional<Tag> ReadTag(std::string_view text, size_t begin) {
    const size_t closingBracket = text.substr(0, begin + MaxTagLength).find('>', begin);
    if (closingBracket == text.npos) return {};
    std::optional<Tag> tag = ParseTag(text.substr(begin + 1, closingBracket - begin - 1));
    if (!tag) return {};
    tag->begin = begin;
    tag->end = closingBracket + 1;
    return tag;
}

std::vector<Tag> FindTags(std::string_view text) {
    std::vector<Tag> tags;
    std::array<std::vector<size_t>, Tag::KindsWithClosingTag> open; // for each kind, the indices of open tags
    size_t begin = text.find('<');
    while (begin != text.npos) {
        std::optional<Tag> tag = ReadTag(text, begin);
        begin = text.find('<', tag ? tag->end : begin + 1);
        if (!tag) continue;
        if (tag->closes) {
            auto& openTags = open[tag->kind];
            if (openTags.empty()) continue; // there's nothing to close, so the tag is shown as text
            tags[openTags.back()].takesEffect = true;
            tag->takesEffect = true;
            openTags.pop_back();
        } else if (!tag->takesEffect) { // the tag only takes effect once its closing tag is found
            open[tag->kind].push_back(tags.size());
        }
        tags.push_back(*tag);
    }
    return tags;
}

// Adds text without tags, leaving out the invisible character behind each shielded bracket.
void AddText(std::string_view text, const TextRun::Look& look, std::vector<TextRun>& runs) {
    size_t bracket = text.find(ShieldedBracket);
    while (bracket != text.npos) {
        const size_t bracketEnd = bracket + 1;
        runs.push_back({text.substr(0, bracketEnd), look});
        text.remove_prefix(bracket + ShieldedBracket.size());
        bracket = text.find(ShieldedBracket);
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
    size_t textBegin = 0; // after the last tag that took effect
    for (const Tag& tag : FindTags(text)) {
        if (!tag.takesEffect) continue; // the tag stays in the text, as it was typed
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
            literal += ShieldedBracket;
        else
            literal += c;
    }
    return literal;
}
