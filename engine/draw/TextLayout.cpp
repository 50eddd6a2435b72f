#include "engine/draw/TextLayout.h"
#include "engine/draw/Font.h"
#include "engine/draw/ReadingOrder.h"

#include <algorithm>
#include <limits>

namespace {

// For a font size of 1, measured from the top of a line. Capitals are centered vertically.
constexpr float Baseline = 0.94f;
constexpr float UnderlineTop = Baseline + 0.1f, UnderlineHeight = 0.07f;

// Widths that differ by less than this look the same.
constexpr float Tolerance = 0.01f;

const Word Nothing;

bool IsBlank(char c) { return c == ' ' || c == '\t'; }

// Words end at spaces, and after dashes and slashes inside them.
size_t WordEnd(std::string_view text, size_t begin) {
    for (size_t at = begin; at < text.size(); at++) {
        if (IsBlank(text[at]) || text[at] == '\n') return at;
        std::string_view soFar = text.substr(begin, at + 1 - begin);
        for (std::string_view dash : {"-", "–", "—", "/"})
            if (soFar.size() > dash.size() && soFar.ends_with(dash)) return at + 1;
    }
    return text.size();
}

// A longer word, such as a name, can be broken if it's wider than its line.
constexpr size_t MaxLetters = 16;

// Accented letters stay whole, and so do words in scripts whose letters are joined.
size_t LetterEnd(std::string_view text, size_t begin, size_t wordEnd) {
    const auto isPlain = [&](size_t at) { return static_cast<unsigned char>(text[at]) < 0x80; };
    size_t end = begin + 1;
    while (end < wordEnd && !(isPlain(end - 1) && isPlain(end))) end++;
    return end;
}

// A piece that's shaped in one go: a word, the part of a word in one direction, or a letter of a long word.
struct Part {
    size_t begin, wordEnd, end;         // end without and with trailing spaces
    bool isJoined, isLineBreak = false; // joined to the previous part, even if that's in the previous run
};

std::vector<Part> Cut(std::string_view text, std::span<const uint8_t> levels) {
    std::vector<Part> parts;
    bool isJoined = true;
    size_t longWordEnd = 0;
    for (size_t at = 0; at < text.size(); at = parts.back().end) {
        if (text[at] == '\n') {
            parts.push_back({at, at, at + 1, false, true});
            isJoined = false;
            continue;
        }
        const auto isOther = [&](uint8_t level) { return level != levels[at]; };
        const auto turn = std::find_if(levels.begin() + long(at), levels.end(), isOther);
        const size_t levelEnd = size_t(turn - levels.begin()), wholeWordEnd = WordEnd(text, at);
        if (wholeWordEnd > at + MaxLetters) longWordEnd = wholeWordEnd;
        const size_t wordEnd =
            std::min(levelEnd, at < longWordEnd ? LetterEnd(text, at, wholeWordEnd) : wholeWordEnd);
        // In right-to-left text, spaces are separate parts, since they're to the left of their word.
        const bool takesBlanks = levels[at] % 2 == 0 || wordEnd == at;
        size_t end = wordEnd;
        while (takesBlanks && end < levelEnd && IsBlank(text[end])) end++;
        parts.push_back({at, wordEnd, end, isJoined});
        isJoined = wordEnd < wholeWordEnd || (end < text.size() && IsBlank(text[end]));
    }
    return parts;
}

} // namespace

void TextLayout::Set(std::string_view newText, const TextStyle& newStyle) {
    if (text == newText && style == newStyle) return;
    text = newText;
    style = newStyle;
    looks.clear();
    pieces.clear();
    const std::vector<TextRun> runs =
        text.find('<') == text.npos ? std::vector<TextRun>{{text, {}}} : ParseMarkup(text);
    std::string shown;
    for (const TextRun& run : runs) shown += run.text;
    std::vector<uint8_t> levels = ReadingOrder::Levels(shown);
    levels.resize(shown.size());
    size_t at = 0;
    for (const TextRun& run : runs) {
        Add(run, std::span(levels).subspan(at, run.text.size()));
        at += run.text.size();
    }
    firstOwnLook = looks.size();
    Arrange(std::numeric_limits<float>::infinity());
}

void TextLayout::Add(const TextRun& run, std::span<const uint8_t> levels) {
    if (run.space != 0) {
        if (pieces.empty()) pieces.push_back({.word = &Nothing, .begin = 0});
        pieces.back().blanksWidth += run.space / style.size;
        return;
    }
    looks.push_back(run.look);
    looks.back().bold |= style.bold;
    const Font& font = Font::Get(looks.back().bold);
    const auto look = uint16_t(looks.size() - 1);
    for (const Part& part : Cut(run.text, levels)) {
        if (part.isLineBreak && pieces.empty()) pieces.push_back({.word = &Nothing, .begin = 0});
        const Piece* last = pieces.empty() ? nullptr : &pieces.back();
        Piece piece{.word = &Nothing,
                    .begin = last ? last->begin + uint32_t(last->word->ends.size()) + last->blanks : 0,
                    .look = look};
        if (part.isLineBreak) {
            ++piece.begin;
            piece.startsLine = true;
        } else {
            piece.level = levels[part.begin];
            piece.word =
                &font.Shape(run.text.substr(part.begin, part.wordEnd - part.begin), piece.IsFromRight());
            piece.blanks = uint16_t(part.end - part.wordEnd);
            piece.blanksWidth = float(piece.blanks) * (font.BlankWidth() + style.spacing);
            piece.joined = part.isJoined && last && last->blanks == 0;
            piece.maySplit = piece.joined && part.begin > 0; // a word isn't split where only its look changes
        }
        pieces.push_back(piece);
    }
}

float TextLayout::WidthOf(const Piece& piece) const {
    return piece.word->width + float(piece.word->ends.size()) * style.spacing;
}

// The caret's position after this many characters of a piece, from its left side, for a font size of 1.
float TextLayout::PlaceBehind(const Piece& piece, size_t characters) const {
    const auto& ends = piece.word->ends;
    const float whole = WidthOf(piece) + piece.blanksWidth;
    if (characters == 0) return piece.IsFromRight() ? whole : 0;
    if (characters <= ends.size()) {
        const size_t spaces = piece.IsFromRight() ? ends.size() - characters : characters;
        return ends[characters - 1] + float(spaces) * style.spacing;
    }
    if (piece.blanks == 0) return WidthOf(piece);
    const size_t blanks = std::min(characters - ends.size(), size_t(piece.blanks));
    const float passed = piece.blanksWidth * float(blanks) / piece.blanks;
    return piece.IsFromRight() ? whole - passed : WidthOf(piece) + passed;
}

// Calls found(first piece, end of pieces, width for a font size of 1) for each line.
template <class Found> void TextLayout::BreakLines(float width, Found found) const {
    float limit = style.wraps ? width / style.size + Tolerance : std::numeric_limits<float>::infinity();
    size_t first = 0;
    float pen = 0, inked = 0;
    for (size_t i = 0; i < pieces.size(); i++) {
        const Piece& piece = pieces[i];
        if (i > first && (!piece.joined || piece.maySplit)) {
            float next = WidthOf(piece);
            for (size_t j = i + 1;
                 j < pieces.size() && pieces[j].joined && !(piece.maySplit && pieces[j].maySplit); j++)
                next += WidthOf(pieces[j]);
            if (piece.startsLine || (inked > 0 && pen + next > limit)) {
                found(first, i, inked);
                first = i;
                pen = inked = 0;
            }
        }
        pen += WidthOf(piece);
        if (piece.word->width > 0) inked = pen;
        pen += piece.blanksWidth;
    }
    if (!pieces.empty()) found(first, pieces.size(), inked);
}

Vector2 TextLayout::Measure(float width) const {
    Vector2 size;
    BreakLines(width, [&](size_t, size_t, float lineWidth) {
        size.x = std::max(size.x, lineWidth);
        size.y += LineHeight;
    });
    return size * style.size;
}

void TextLayout::Arrange(float width) {
    lines.clear();
    quads.clear();
    BreakLines(width, [&](size_t first, size_t end, float lineWidth) {
        const Piece& last = pieces[end - 1];
        float height = LineHeight * style.size;
        lines.push_back({{0, float(lines.size()) * height, lineWidth * style.size, height},
                         pieces[first].begin,
                         last.begin + uint32_t(last.word->ends.size()) + last.blanks});
    });
    if (style.align == TextAlign::Left) return;
    if (std::isinf(width)) width = Size().x;
    for (Line& line : lines)
        line.box.x = (width - line.box.width) * (style.align == TextAlign::Center ? 0.5f : 1.f);
}

Vector2 TextLayout::Size() const {
    Vector2 size;
    for (const Line& line : lines) size = {std::max(size.x, line.box.width), line.box.Bottom()};
    return size;
}

// Calls found(piece, its left side) for each piece of a line, in text order.
template <class Found> void TextLayout::EachPiece(const Line& line, Found found) const {
    const auto first = std::ranges::lower_bound(pieces, line.begin, {}, &Piece::begin);
    std::vector<uint8_t> levels;
    for (auto piece = first; piece != pieces.end(); ++piece) {
        if (piece->begin >= line.end && piece->begin != line.begin) break;
        levels.push_back(piece->level);
    }
    for (size_t i = levels.size(); i-- > 0 && first[long(i)].word->ends.empty();)
        levels[i] = 0; // trailing spaces stay at the end of the line
    std::vector<float> places(levels.size());
    float x = line.box.x;
    for (int32_t i : ReadingOrder::FromLeft(levels)) {
        places[size_t(i)] = x;
        x += (WidthOf(first[i]) + first[i].blanksWidth) * style.size;
    }
    for (size_t i = 0; i < places.size(); i++) found(first[long(i)], places[i]);
}

std::span<TextLayout::Quad> TextLayout::Quads() {
    if (quads.empty()) PlaceLetters();
    return std::span(quads).first(characterCount);
}

// A recolored character gets its own look.
void TextLayout::SetColor(size_t character, Color color) {
    Quads();
    for (Letter& letter : letters) {
        if (letter.character != character) continue;
        if (letter.look < firstOwnLook) {
            looks.push_back(looks[letter.look]);
            letter.look = uint16_t(looks.size() - 1);
        }
        looks[letter.look].color = color;
    }
}

void TextLayout::PlaceLetters() {
    looks.resize(firstOwnLook);
    letters.clear();
    underlines.clear();
    std::vector<std::pair<Quad, Letter>> further;
    for (const Line& line : lines)
        EachPiece(line, [&](const Piece& piece, float x) {
            PlaceLetters(piece, {x, line.box.y + Baseline * style.size}, further);
            if (!looks[piece.look].underlined) return;
            float width = WidthOf(piece) * style.size;
            if (piece.begin + piece.word->ends.size() + piece.blanks < line.end)
                width += piece.blanksWidth * style.size;
            underlines.push_back(
                {{x, line.box.y + UnderlineTop * style.size, width, UnderlineHeight * style.size},
                 piece.look});
        });
    characterCount = quads.size();
    for (const auto& [quad, letter] : further) {
        quads.push_back(quad);
        letters.push_back(letter);
    }
}

void TextLayout::PlaceLetters(const Piece& piece, Vector2 start,
                              std::vector<std::pair<Quad, Letter>>& further) {
    const Font& font = Font::Get(looks[piece.look].bold);
    size_t first = quads.size();
    auto quad = [](const Rect& r) {
        return Quad{{{r.x, r.y}, {r.Right(), r.y}, {r.Right(), r.Bottom()}, {r.x, r.Bottom()}}};
    };
    for (size_t i = 0; i < piece.word->ends.size(); ++i)
        quads.push_back(quad({start.x + PlaceBehind(piece, i + 1) * style.size, start.y, 0, 0}));
    float blankWidth = (font.BlankWidth() + style.spacing) * style.size;
    for (int i = 0; i < piece.blanks; i++)
        quads.push_back(
            quad({start.x + WidthOf(piece) * style.size + float(i) * blankWidth, start.y, blankWidth, 0}));
    while (letters.size() < quads.size())
        letters.push_back({Letter::Blank, piece.look, uint32_t(letters.size())});

    for (const Word::Glyph& glyph : piece.word->glyphs) {
        Rect ink = font.Ink(glyph.id);
        const size_t spaces =
            piece.IsFromRight() ? piece.word->ends.size() - 1 - glyph.character : glyph.character;
        Vector2 corner =
            start +
            (glyph.position + ink.Position() + Vector2{float(spaces) * style.spacing, 0}) * style.size;
        Quad covered = quad({corner.x, corner.y, ink.width * style.size, ink.height * style.size});
        Letter& letter = letters[first + glyph.character];
        if (letter.glyph == Letter::Blank) {
            letter.glyph = glyph.id;
            quads[first + glyph.character] = covered;
        } else {
            further.push_back({covered, {glyph.id, piece.look, letter.character}});
        }
    }
}

Rect TextLayout::Caret(size_t index) const {
    if (lines.empty()) return {0, 0, 0, LineHeight * style.size};
    auto line = std::ranges::upper_bound(lines, index, {}, &Line::begin) - 1;
    Rect caret{line->box.x, line->box.y, 0, line->box.height};
    EachPiece(*line, [&](const Piece& piece, float x) {
        if (index >= piece.begin) caret.x = x + PlaceBehind(piece, index - piece.begin) * style.size;
    });
    return caret;
}

size_t TextLayout::IndexAt(Vector2 point) const {
    if (lines.empty()) return 0;
    auto line = std::ranges::find_if(lines, [&](const Line& l) { return point.y < l.box.Bottom(); });
    if (line == lines.end()) --line;
    size_t last = line->end;
    if (line + 1 != lines.end()) last = std::min(last, size_t((line + 1)->begin) - 1);
    size_t nearest = line->begin;
    for (size_t index = line->begin; index <= last; index++)
        if (std::abs(Caret(index).x - point.x) < std::abs(Caret(nearest).x - point.x)) nearest = index;
    return nearest;
}
