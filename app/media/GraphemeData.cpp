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

size_t EndOfCharacter(std::string_view text, size_t at) {
    do ++at;
    while (at < text.size() && IsInsideLetter(text[at]));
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
        bool isFollowedByText = next < input.size() && input[next] != ' ' && input[next] != '/';
        bool isQuote = c == '"';
        bool closesWord =
            std::string_view("!,.?").find(c) != std::string_view::npos || (isQuote && !isFollowedByText);
        bool sharesBar = state == SightWord || state == Double;
        graphemes.push_back({
            .letter = std::string(character),
            .topStyle = state == Digraph ? GraphemeTopStyle::Digraph : GraphemeTopStyle::None,
            .bottomStyle = c == ' ' || isQuote || closesWord ? GraphemeBottomStyle::Coverup
                           : state == SightWord              ? GraphemeBottomStyle::SightWord
                                                             : GraphemeBottomStyle::None,
            .mergeBottomBarLeft = closesWord || (sharesBar && continuesGroup),
            .mergeBottomBarRight = c == '\'' || (isQuote && isFollowedByText) || sharesBar,
        });
    }
    return graphemes;
}
