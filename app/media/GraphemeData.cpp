#include "app/media/GraphemeData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace {
enum class GraphemeParseState { None, Digraph, SightWord, Double };

struct Group {
    char opening, closing;
    GraphemeParseState kind;
};
constexpr Group groups[] = {
    {'(', ')', GraphemeParseState::Digraph},
    {'[', ']', GraphemeParseState::SightWord},
    {'{', '}', GraphemeParseState::Double},
};

GraphemeData NewGrapheme(std::string_view character, GraphemeParseState group, bool isFirstInGroup,
                         bool isFollowedByText) {
    const char c = character[0];
    const bool isQuote = c == '"';
    const bool isSentenceMark = std::string_view("!,.?").find(c) != std::string_view::npos;
    const bool opensWord = isQuote && isFollowedByText;
    const bool closesWord = isSentenceMark || (isQuote && !isFollowedByText);
    const bool groupSharesBar = group == GraphemeParseState::SightWord || group == GraphemeParseState::Double;

    GraphemeData grapheme{.letter = std::string(character)};
    if (group == GraphemeParseState::Digraph) grapheme.topStyle = GraphemeTopStyle::Digraph;
    if (c == ' ' || opensWord || closesWord)
        grapheme.bottomStyle = GraphemeBottomStyle::Coverup;
    else if (group == GraphemeParseState::SightWord)
        grapheme.bottomStyle = GraphemeBottomStyle::SightWord;
    // Punctuation shares its word's bar.
    grapheme.mergeBottomBarLeft = closesWord || (groupSharesBar && !isFirstInGroup);
    grapheme.mergeBottomBarRight = opensWord || c == '\'' || groupSharesBar;
    return grapheme;
}

size_t EndOfCharacter(std::string_view text, size_t begin) {
    size_t end = begin + 1;
    while (end < text.size() && IsContinuationByte(text[end])) ++end;
    return end;
}
} // namespace

GraphemeData GraphemeData::WithBottomStyle(GraphemeBottomStyle style) const {
    GraphemeData copy = *this;
    copy.bottomStyle = style;
    return copy;
}

std::vector<GraphemeData> GraphemeData::ParseGraphemesFromString(std::string_view input) {
    using enum GraphemeParseState;
    std::vector<GraphemeData> graphemes;
    GraphemeParseState openGroup = None;
    bool groupJustOpened = false;

    size_t next = 0;
    while (next < input.size()) {
        const size_t begin = next;
        next = EndOfCharacter(input, begin);
        const std::string_view character = input.substr(begin, next - begin);
        const char c = character[0];

        if (auto group = std::ranges::find(groups, c, &Group::opening); group != std::end(groups)) {
            if (openGroup != None) Log::Error("Found opening '{}' while inside another state - {}", c, input);
            openGroup = group->kind;
            groupJustOpened = true;
            continue;
        }
        if (auto group = std::ranges::find(groups, c, &Group::closing); group != std::end(groups)) {
            if (openGroup != group->kind)
                Log::Error("Found closing '{}' without matching opening '{}' in string - {}", c,
                           group->opening, input);
            const bool endsSharedBar = c != ')';
            if (endsSharedBar && !graphemes.empty()) graphemes.back().mergeBottomBarRight = false;
            openGroup = None;
            continue;
        }
        if (c == '*' || c == '^') { // describes the letter before it
            const auto topStyle = c == '*' ? GraphemeTopStyle::Long : GraphemeTopStyle::SilentE;
            if (!graphemes.empty()) graphemes.back().topStyle = topStyle;
            continue;
        }

        const bool isFirstInGroup = groupJustOpened;
        groupJustOpened = false;
        if (openGroup == Digraph && !isFirstInGroup) {
            graphemes.back().letter += character;
            continue;
        }
        const bool isFollowedByText = next < input.size() && input[next] != ' ' && input[next] != '/';
        graphemes.push_back(NewGrapheme(character, openGroup, isFirstInGroup, isFollowedByText));
    }
    return graphemes;
}
