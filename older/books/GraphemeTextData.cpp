#include "older/books/GraphemeTextData.h"

#include "engine/base/Text.h"

#include <fmt/format.h>

#include <cctype>

namespace {

// Most symbols surround a group, as in (sh)ip. Those without an end symbol are marks, which follow a single
// letter, as in ca*ke^.
struct GraphemeSymbol {
    GraphemeType type;
    char start;
    std::optional<char> end = {};
};
constexpr GraphemeSymbol symbols[] = {{GraphemeType::DIGRAPH, '(', ')'},
                                      {GraphemeType::LONG_VOWEL, '*'},
                                      {GraphemeType::SIGHT_WORD, '[', ']'},
                                      {GraphemeType::SILENT_E, '^'},
                                      {GraphemeType::DOUBLE, '{', '}'}};

const GraphemeSymbol& SymbolOf(GraphemeType type) {
    const auto symbol = std::ranges::find(symbols, type, &GraphemeSymbol::type);
    if (symbol == std::end(symbols)) throw std::logic_error("No symbol for this GraphemeType");
    return *symbol;
}

bool IsSpace(char c) { return std::isspace(static_cast<unsigned char>(c)); }

// Letters such as é take several bytes.
std::string CharacterAt(const std::string& text, size_t start) {
    size_t end = start + 1;
    while (end < text.size() && IsContinuationByte(text[end])) ++end;
    return text.substr(start, end - start);
}

// The type of a symbol that marks the letter before it, or NORMAL if there's no such symbol.
GraphemeType MarkAt(const std::string& text, size_t index) {
    if (index >= text.size()) return GraphemeType::NORMAL;
    const auto symbol = std::ranges::find(symbols, text[index], &GraphemeSymbol::start);
    const bool isMark = symbol != std::end(symbols) && !symbol->end;
    return isMark ? symbol->type : GraphemeType::NORMAL;
}

} // namespace

GraphemeTextData::GraphemeTextData(std::string text) : RawText(std::move(text)) { BuildGraphemes(); }

GraphemeType GraphemeTextData::ToGraphemeType(char c) {
    if (IsSpace(c)) throw std::invalid_argument("White space isn't a grapheme");
    for (auto& symbol : symbols)
        if (c == symbol.start || c == symbol.end) return symbol.type;
    return GraphemeType::NORMAL;
}

bool GraphemeTextData::IsCharAGraphemeSymbol(char c) {
    return std::ranges::find(symbols, c, &GraphemeSymbol::start) != std::end(symbols);
}

char GraphemeTextData::GetStartSymbol(GraphemeType type) { return SymbolOf(type).start; }
std::optional<char> GraphemeTextData::GetEndSymbol(GraphemeType type) { return SymbolOf(type).end; }

std::string GraphemeTextData::StripPhoneticSyntax(std::string text) {
    std::erase_if(text, [](char c) { return !IsSpace(c) && ToGraphemeType(c) != GraphemeType::NORMAL; });
    return text;
}

// Only one group can be open at a time. The letters of an unfinished group remain separate.
void GraphemeTextData::BuildGraphemes() {
    std::optional<Grapheme> group;
    size_t index = 0;
    while (index < RawText.size()) {
        const char c = RawText[index];
        if (IsSpace(c)) {
            DecodedText += c;
            ++length;
            ++index;
            continue;
        }

        const bool isSymbol = ToGraphemeType(c) != GraphemeType::NORMAL;
        if (isSymbol) {
            BeginOrEndGroup(group, c);
            ++index;
            continue;
        }

        const std::string character = CharacterAt(RawText, index);
        index += character.size();
        if (group) {
            if (group->text.empty()) group->startIndex = length;
            group->text += character;
        }
        const GraphemeType mark = MarkAt(RawText, index);
        if (mark != GraphemeType::NORMAL) ++index;
        const bool isInGroup = group.has_value();
        AddGrapheme(mark, character, isInGroup);
    }
}

// An end symbol ends the open group. Any other symbol, or one without an open group, begins a new group.
void GraphemeTextData::BeginOrEndGroup(std::optional<Grapheme>& group, char symbol) {
    const GraphemeType type = ToGraphemeType(symbol);
    if (group && symbol == GetEndSymbol(type)) {
        group->endIndex = length - 1;
        Graphemes.push_back(*group);
        group.reset();
    } else {
        group = Grapheme{.type = type};
    }
}

void GraphemeTextData::AddGrapheme(GraphemeType type, const std::string& character, bool isChild) {
    Graphemes.push_back({type, character, length, length, isChild});
    DecodedText += character;
    ++length;
}

std::string GraphemeTextData::ToString() const {
    std::string all = "Raw: " + RawText + "\nDecoded: " + DecodedText + "\n";
    for (auto& [type, text, start, end, isChild] : Graphemes) {
        all += fmt::format("{}: \"{}\", {}", EnumName(type), text, start);
        all += start == end ? "\n" : fmt::format("-{}\n", end);
    }
    return all;
}
