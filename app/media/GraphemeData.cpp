#include "app/media/GraphemeData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <utility>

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

    GraphemeData grapheme{.letter = std::string(character)};
    if (group == GraphemeParseState::Digraph) grapheme.topStyle = GraphemeTopStyle::Digraph;
    if (c == ' ' || opensWord || closesWord)
        grapheme.bottomStyle = GraphemeBottomStyle::Coverup;
    else if (group == GraphemeParseState::SightWord)
        grapheme.bottomStyle = GraphemeBottomStyle::SightWord;

    // Punctuation shares its word's bar, and an apostrophe shares the next letter's. Between [ ] or { }, all
    // letters share one bar, until CloseGroup ends it.
    const bool groupSharesBar = group == GraphemeParseState::SightWord || group == GraphemeParseState::Double;
    grapheme.mergeBottomBarLeft = closesWord || (groupSharesBar && !isFirstInGroup);
    grapheme.mergeBottomBarRight = opensWord || c == '\'' || groupSharesBar;
    return grapheme;
}

size_t EndOfCharacter(std::string_view text, size_t begin) {
    size_t end = begin + 1;
    while (end < text.size() && IsContinuationByte(text[end])) ++end;
    return end;
}

class GraphemeParser {
public:
    explicit GraphemeParser(std::string_view markup) : input(markup) {}

    std::vector<GraphemeData> Parse() {
        while (next < input.size()) {
            const size_t begin = next;
            next = EndOfCharacter(input, begin);
            Read(input.substr(begin, next - begin));
        }
        return std::move(graphemes);
    }

private:
    void Read(std::string_view character) {
        const char c = character[0];
        const auto opened = std::ranges::find(groups, c, &Group::opening);
        const auto closed = std::ranges::find(groups, c, &Group::closing);
        if (opened != std::end(groups))
            OpenGroup(*opened);
        else if (closed != std::end(groups))
            CloseGroup(*closed);
        else if (c == '*')
            SetPreviousTopStyle(GraphemeTopStyle::Long);
        else if (c == '^')
            SetPreviousTopStyle(GraphemeTopStyle::SilentE);
        else
            AddCharacter(character);
    }

    void OpenGroup(const Group& group) {
        if (openGroup != GraphemeParseState::None)
            Log::Error("Found opening '{}' while inside another state - {}", group.opening, input);
        openGroup = group.kind;
        groupJustOpened = true;
    }

    void CloseGroup(const Group& group) {
        if (openGroup != group.kind)
            Log::Error("Found closing '{}' without matching opening '{}' in string - {}", group.closing,
                       group.opening, input);
        // The bar below a group ends with its last letter. A digraph is one grapheme with a bar of its own.
        const bool hasSharedBar = group.kind != GraphemeParseState::Digraph;
        if (hasSharedBar && !graphemes.empty()) graphemes.back().mergeBottomBarRight = false;
        openGroup = GraphemeParseState::None;
    }

    void SetPreviousTopStyle(GraphemeTopStyle style) {
        if (!graphemes.empty()) graphemes.back().topStyle = style;
    }

    void AddCharacter(std::string_view character) {
        const bool isFirstInGroup = groupJustOpened;
        groupJustOpened = false;
        if (openGroup == GraphemeParseState::Digraph && !isFirstInGroup) {
            graphemes.back().letter += character;
            return;
        }
        const bool isFollowedByText = next < input.size() && input[next] != ' ' && input[next] != '/';
        graphemes.push_back(NewGrapheme(character, openGroup, isFirstInGroup, isFollowedByText));
    }

    const std::string_view input;
    size_t next = 0; // where the next character begins
    GraphemeParseState openGroup = GraphemeParseState::None;
    bool groupJustOpened = false;
    std::vector<GraphemeData> graphemes;
};
} // namespace

GraphemeData GraphemeData::WithBottomStyle(GraphemeBottomStyle style) const {
    GraphemeData copy = *this;
    copy.bottomStyle = style;
    return copy;
}

std::vector<GraphemeData> GraphemeData::ParseGraphemesFromString(std::string_view input) {
    return GraphemeParser(input).Parse();
}
