#include "app/media/GraphemeData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace {
enum class GraphemeParseState { None, Digraph, SightWord, Double };

struct Group {
    char opening, closing;
    GraphemeParseState state;
};
constexpr Group groups[] = {
    {'(', ')', GraphemeParseState::Digraph},
    {'[', ']', GraphemeParseState::SightWord},
    {'{', '}', GraphemeParseState::Double},
};

GraphemeData NewGrapheme(std::string_view character, GraphemeParseState group, bool continuesGroup,
                         bool isFollowedByText) {
    const char c = character[0];
    const bool isQuote = c == '"', opensWord = isQuote && isFollowedByText;
    const bool closesWord =
        std::string_view("!,.?").find(c) != std::string_view::npos || (isQuote && !opensWord);
    const bool sharesBar = group == GraphemeParseState::SightWord || group == GraphemeParseState::Double;

    GraphemeData grapheme{.letter = std::string(character)};
    if (group == GraphemeParseState::Digraph) grapheme.topStyle = GraphemeTopStyle::Digraph;
    if (c == ' ' || opensWord || closesWord)
        grapheme.bottomStyle = GraphemeBottomStyle::Coverup;
    else if (group == GraphemeParseState::SightWord)
        grapheme.bottomStyle = GraphemeBottomStyle::SightWord;
    // Punctuation shares its word's bar.
    grapheme.mergeBottomBarLeft = closesWord || (sharesBar && continuesGroup);
    grapheme.mergeBottomBarRight = opensWord || c == '\'' || sharesBar;
    return grapheme;
}

size_t EndOfCharacter(std::string_view text, size_t at) {
    do ++at;
    while (at < text.size() && IsContinuationByte(text[at]));
    return at;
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
    GraphemeParseState state = None;
    bool groupJustOpened = false;

    for (size_t at = 0, next; at < input.size(); at = next) {
        next = EndOfCharacter(input, at);
        std::string_view character = input.substr(at, next - at);
        char c = character[0];

        if (auto group = std::ranges::find(groups, c, &Group::opening); group != std::end(groups)) {
            if (state != None) Log::Error("Found opening '{}' while inside another state - {}", c, input);
            state = group->state;
            groupJustOpened = true;
            continue;
        }
        if (auto group = std::ranges::find(groups, c, &Group::closing); group != std::end(groups)) {
            if (state != group->state)
                Log::Error("Found closing '{}' without matching opening '{}' in string - {}", c,
                           group->opening, input);
            if (c != ')' && !graphemes.empty()) graphemes.back().mergeBottomBarRight = false;
            state = None;
            continue;
        }
        if (c == '*' || c == '^') {
            if (!graphemes.empty())
                graphemes.back().topStyle = c == '*' ? GraphemeTopStyle::Long : GraphemeTopStyle::SilentE;
            continue;
        }

        bool continuesGroup = !std::exchange(groupJustOpened, false);
        if (state == Digraph && continuesGroup) {
            graphemes.back().letter += character;
            continue;
        }
        const bool isFollowedByText = next < input.size() && input[next] != ' ' && input[next] != '/';
        graphemes.push_back(NewGrapheme(character, state, continuesGroup, isFollowedByText));
    }
    return graphemes;
}
