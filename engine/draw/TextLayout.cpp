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

constexpr float Infinity = std::numeric_limits<float>::infinity();

const Word EmptyWord;

bool IsBlank(char c) { return c == ' ' || c == '\t'; }

// Words end at spaces, and after dashes and slashes inside them.
size_t WordEnd(std::string_view text, size_t begin) {
    for (size_t i = begin; i < text.size(); i++) {
        if (IsBlank(text[i]) || text[i] == '\n') return i;
        const std::string_view word = text.substr(begin, i + 1 - begin);
        for (std::string_view dash : {"-", "–", "—", "/"}) {
            const bool isOnlyDash = word.size() <= dash.size();
            if (word.ends_with(dash) && !isOnlyDash) return i + 1;
        }
    }
    return text.size();
}

// A longer word, such as a name, can be broken if it's wider than its line.
constexpr size_t MaxLetters = 16;

// Accented letters stay whole, and so do words in scripts whose letters are joined.
size_t LetterEnd(std::string_view text, size_t begin, size_t wordEnd) {
    const auto isAscii = [&](size_t index) { return static_cast<unsigned char>(text[index]) < 0x80; };
    size_t end = begin + 1;
    while (end < wordEnd) {
        const bool canSplit = isAscii(end - 1) && isAscii(end);
        if (canSplit) break;
        end++;
    }
    return end;
}

// Where the reading direction changes next.
size_t LevelEnd(std::span<const uint8_t> levels, size_t begin) {
    size_t end = begin;
    while (end < levels.size() && levels[end] == levels[begin]) end++;
    return end;
}

size_t BlanksEnd(std::string_view text, size_t begin, size_t maxEnd) {
    size_t end = begin;
    while (end < maxEnd && IsBlank(text[end])) end++;
    return end;
}

// A part that's shaped in one go: a word, the part of a word in one direction, or a letter of a long word.
struct Part {
    size_t begin, lettersEnd, end; // end without and with trailing spaces
    bool isJoined = false;         // joined to the previous part, even if that's in the previous run
    bool isLineBreak = false;
};

std::vector<Part> SplitIntoParts(std::string_view text, std::span<const uint8_t> levels) {
    std::vector<Part> parts;
    bool isNextJoined = true; // a word can continue from one run to the next
    size_t longWordEnd = 0;   // until here, a long word is split into letters, even once its rest is short
    size_t begin = 0;
    while (begin < text.size()) {
        if (text[begin] == '\n') {
            parts.push_back({.begin = begin, .lettersEnd = begin, .end = begin + 1, .isLineBreak = true});
            isNextJoined = false;
            begin++;
            continue;
        }
        // Its letters go up to the end of the word or, in a long one, of the next letter. They end earlier if
        // the direction changes.
        const size_t wordEnd = WordEnd(text, begin), levelEnd = LevelEnd(levels, begin);
        if (wordEnd - begin > MaxLetters) longWordEnd = wordEnd;
        const bool isInLongWord = begin < longWordEnd;
        size_t lettersEnd = isInLongWord ? LetterEnd(text, begin, wordEnd) : wordEnd;
        lettersEnd = std::min(lettersEnd, levelEnd);

        // In right-to-left text, spaces are separate parts, since they're to the left of their word.
        const bool isFromRight = levels[begin] % 2 == 1;
        const bool hasLetters = lettersEnd > begin;
        const bool excludesSpaces = isFromRight && hasLetters;
        const size_t end = excludesSpaces ? lettersEnd : BlanksEnd(text, lettersEnd, levelEnd);
        parts.push_back({begin, lettersEnd, end, isNextJoined});

        const bool isInsideWord = lettersEnd < wordEnd;
        const bool isBeforeSpace = end < text.size() && IsBlank(text[end]); // spaces never start a line
        isNextJoined = isInsideWord || isBeforeSpace;
        begin = end;
    }
    return parts;
}

// The reading level of each byte in the runs' text.
std::vector<uint8_t> LevelsOf(const std::vector<TextRun>& runs) {
    std::string text;
    for (const TextRun& run : runs) text += run.text;
    std::vector<uint8_t> levels = ReadingOrder::Levels(text);
    levels.resize(text.size()); // there are none if everything is read from left to right
    return levels;
}

TextLayout::Quad QuadOf(const Rect& rect) {
    return {
        {{rect.x, rect.y}, {rect.Right(), rect.y}, {rect.Right(), rect.Bottom()}, {rect.x, rect.Bottom()}}};
}

} // namespace

uint32_t TextLayout::Piece::End() const { return begin + uint32_t(word->ends.size()) + blanks; }

void TextLayout::Set(std::string_view newText, const TextStyle& newStyle) {
    if (text == newText && style == newStyle) return;
    text = newText;
    style = newStyle;
    looks.clear();
    pieces.clear();
    const bool hasMarkup = text.find('<') != text.npos;
    const std::vector<TextRun> runs = hasMarkup ? ParseMarkup(text) : std::vector<TextRun>{{text, {}}};
    const std::vector<uint8_t> levels = LevelsOf(runs);
    size_t runBegin = 0;
    for (const TextRun& run : runs) {
        AddRun(run, std::span(levels).subspan(runBegin, run.text.size()));
        runBegin += run.text.size();
    }
    if (looks.empty()) looks.push_back({.bold = style.bold}); // it has only space tags
    firstOwnLook = looks.size();
    Arrange(Infinity); // until the caller gives it a width
}

void TextLayout::AddRun(const TextRun& run, std::span<const uint8_t> levels) {
    if (run.space != 0) {
        AddSpace(run.space);
        return;
    }
    looks.push_back(run.look);
    looks.back().bold |= style.bold;
    const Font& font = Font::Get(looks.back().bold);
    const auto look = uint16_t(looks.size() - 1);
    for (const Part& part : SplitIntoParts(run.text, levels)) {
        if (part.isLineBreak) {
            AddLineBreak(look);
            continue;
        }
        Piece piece{.begin = 0, .look = look, .level = levels[part.begin]};
        const std::string_view word = run.text.substr(part.begin, part.lettersEnd - part.begin);
        piece.word = &font.Shape(word, piece.IsFromRight());
        piece.blanks = uint16_t(part.end - part.lettersEnd);
        piece.blanksWidth = float(piece.blanks) * (font.BlankWidth() + style.spacing);
        if (!pieces.empty()) {
            const Piece& previous = pieces.back();
            piece.begin = previous.End();
            piece.isJoined = part.isJoined && previous.blanks == 0; // the previous run may end with a space
            const bool isSameLook = part.begin > 0; // a word isn't split where its look changes
            piece.maySplit = piece.isJoined && isSameLook;
        }
        pieces.push_back(piece);
    }
}

// Widens the previous piece, or adds an empty one if the text starts with the space.
void TextLayout::AddSpace(float width) {
    if (pieces.empty()) pieces.push_back({.word = &EmptyWord, .begin = 0});
    pieces.back().blanksWidth += width / style.size;
}

void TextLayout::AddLineBreak(uint16_t look) {
    if (pieces.empty()) pieces.push_back({.word = &EmptyWord, .begin = 0}); // the line before the break
    const uint32_t begin = pieces.back().End() + 1;
    pieces.push_back({.word = &EmptyWord, .begin = begin, .look = look, .startsLine = true});
}

float TextLayout::WidthOf(const Piece& piece) const {
    return piece.word->width + float(piece.word->ends.size()) * style.spacing;
}

// The caret's position after this many characters of a piece, from its left side, for a font size of 1.
float TextLayout::CaretOffset(const Piece& piece, size_t characters) const {
    const auto& ends = piece.word->ends;
    const float wordWidth = WidthOf(piece), fullWidth = wordWidth + piece.blanksWidth;
    if (characters == 0) return piece.IsFromRight() ? fullWidth : 0;
    const bool isAfterLetter = characters <= ends.size();
    if (isAfterLetter) {
        const size_t charactersToTheLeft = piece.IsFromRight() ? ends.size() - characters : characters;
        return ends[characters - 1] + float(charactersToTheLeft) * style.spacing;
    }
    if (piece.blanks == 0) return wordWidth; // the piece has fewer characters

    const size_t blanksBefore = std::min(characters - ends.size(), size_t(piece.blanks));
    const float widthBefore = piece.blanksWidth * float(blanksBefore) / piece.blanks;
    return piece.IsFromRight() ? fullWidth - widthBefore : wordWidth + widthBefore;
}

// The width from this piece up to the next possible line break, for a font size of 1. At its start, a word is
// measured as a whole: it's only split once it turns out to be wider than an entire line.
float TextLayout::UnbreakableWidth(size_t firstPiece) const {
    const bool isInsideWord = pieces[firstPiece].maySplit;
    float width = WidthOf(pieces[firstPiece]);
    for (size_t i = firstPiece + 1; i < pieces.size() && pieces[i].isJoined; i++) {
        if (isInsideWord && pieces[i].maySplit) break;
        width += WidthOf(pieces[i]);
    }
    return width;
}

// Whether a piece begins the next line instead of continuing this one. `maxWidth` is for a font size of 1.
bool TextLayout::StartsNextLine(size_t index, const OpenLine& line, float maxWidth) const {
    const Piece& piece = pieces[index];
    const bool canStartLine = index > line.firstPiece && (!piece.isJoined || piece.maySplit);
    if (!canStartLine) return false;
    if (piece.startsLine) return true;
    const bool isLineEmpty = line.width <= 0; // its first word stays, even if it's too wide
    return !isLineEmpty && line.fullWidth + UnbreakableWidth(index) > maxWidth;
}

// Calls onLine(first piece, end of pieces, width for a font size of 1) for each line.
template <class OnLine> void TextLayout::BreakLines(float width, OnLine onLine) const {
    const float maxWidth = style.wraps ? width / style.size + Tolerance : Infinity;
    OpenLine line;
    for (size_t i = 0; i < pieces.size(); i++) {
        if (StartsNextLine(i, line, maxWidth)) {
            onLine(line.firstPiece, i, line.width);
            line = {.firstPiece = i};
        }
        const Piece& piece = pieces[i];
        line.fullWidth += WidthOf(piece);
        const bool hasLetters = piece.word->width > 0;
        if (hasLetters) line.width = line.fullWidth;
        line.fullWidth += piece.blanksWidth;
    }
    if (!pieces.empty()) onLine(line.firstPiece, pieces.size(), line.width);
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
        const float height = LineHeight * style.size;
        const float top = float(lines.size()) * height;
        lines.push_back({.box = {0, top, lineWidth * style.size, height},
                         .begin = pieces[first].begin,
                         .end = pieces[end - 1].End()});
    });
    if (style.align == TextAlign::Left) return;
    if (std::isinf(width)) width = Size().x;
    const float shareOnLeft = style.align == TextAlign::Center ? 0.5f : 1.f;
    for (Line& line : lines) line.box.x = (width - line.box.width) * shareOnLeft;
}

Vector2 TextLayout::Size() const {
    Vector2 size;
    for (const Line& line : lines) size = {std::max(size.x, line.box.width), line.box.Bottom()};
    return size;
}

std::span<const TextLayout::Piece> TextLayout::PiecesOf(const Line& line) const {
    const auto first = std::ranges::lower_bound(pieces, line.begin, {}, &Piece::begin);
    auto end = first;
    // On an empty line, the piece begins where the line ends.
    while (end != pieces.end() && (end->begin < line.end || end->begin == line.begin)) ++end;
    return {first, end};
}

// Calls onPiece(piece, its left side) for each piece of a line, in text order.
template <class OnPiece> void TextLayout::EachPiece(const Line& line, OnPiece onPiece) const {
    const std::span<const Piece> linePieces = PiecesOf(line);
    std::vector<uint8_t> levels;
    for (const Piece& piece : linePieces) levels.push_back(piece.level);
    // Spaces at the end of the line stay on its right, even after right-to-left text.
    for (size_t end = levels.size(); end > 0; end--) {
        const bool isOnlySpaces = linePieces[end - 1].word->ends.empty();
        if (!isOnlySpaces) break;
        levels[end - 1] = 0;
    }

    // From left to right, each piece begins where the previous one ends.
    std::vector<float> leftSides(levels.size());
    float x = line.box.x;
    for (int32_t i : ReadingOrder::FromLeft(levels)) {
        const Piece& piece = linePieces[size_t(i)];
        leftSides[size_t(i)] = x;
        x += (WidthOf(piece) + piece.blanksWidth) * style.size;
    }
    for (size_t i = 0; i < leftSides.size(); i++) onPiece(linePieces[i], leftSides[i]);
}

std::span<TextLayout::Quad> TextLayout::Quads() {
    if (quads.empty()) PlaceLetters();
    return std::span(quads).first(characterCount);
}

// A recolored character gets its own look.
void TextLayout::SetColor(size_t character, Color color) {
    if (quads.empty()) PlaceLetters();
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
    looks.resize(firstOwnLook); // forgets the colors of single characters
    letters.clear();
    underlines.clear();
    ExtraGlyphs extraGlyphs;
    for (const Line& line : lines)
        EachPiece(line, [&](const Piece& piece, float left) {
            const Vector2 start{left, line.box.y + Baseline * style.size};
            const size_t firstCharacter = quads.size();
            AddCharacters(piece, start);
            AddGlyphs(piece, start, firstCharacter, extraGlyphs);
            if (looks[piece.look].underlined) AddUnderline(piece, line, left);
        });
    characterCount = quads.size();
    for (const auto& [quad, letter] : extraGlyphs) {
        quads.push_back(quad);
        letters.push_back(letter);
    }
}

// Adds a quad for each character. Those of letters have no size until AddGlyphs; a letter without a glyph of
// its own keeps this quad.
void TextLayout::AddCharacters(const Piece& piece, Vector2 start) {
    for (size_t count = 1; count <= piece.word->ends.size(); count++) {
        const float x = start.x + CaretOffset(piece, count) * style.size;
        quads.push_back(QuadOf({x, start.y, 0, 0}));
    }
    const float blankWidth = (Font::Get(looks[piece.look].bold).BlankWidth() + style.spacing) * style.size;
    const float wordEnd = start.x + WidthOf(piece) * style.size;
    for (int i = 0; i < piece.blanks; i++)
        quads.push_back(QuadOf({wordEnd + float(i) * blankWidth, start.y, blankWidth, 0}));
    while (letters.size() < quads.size())
        letters.push_back({Letter::Blank, piece.look, uint32_t(letters.size())});
}

void TextLayout::AddGlyphs(const Piece& piece, Vector2 start, size_t firstCharacter,
                           ExtraGlyphs& extraGlyphs) {
    const Font& font = Font::Get(looks[piece.look].bold);
    const size_t characters = piece.word->ends.size();
    for (const Word::Glyph& glyph : piece.word->glyphs) {
        const Rect ink = font.InkBounds(glyph.id);
        const size_t charactersToTheLeft =
            piece.IsFromRight() ? characters - 1 - glyph.character : glyph.character;
        const Vector2 spacing{float(charactersToTheLeft) * style.spacing, 0};
        const Vector2 corner = start + (glyph.position + ink.Position() + spacing) * style.size;
        const Quad quad = QuadOf({corner.x, corner.y, ink.width * style.size, ink.height * style.size});

        const size_t character = firstCharacter + glyph.character;
        Letter& letter = letters[character];
        const bool isFirstGlyph = letter.glyph == Letter::Blank;
        if (isFirstGlyph) {
            letter.glyph = glyph.id;
            quads[character] = quad;
        } else {
            extraGlyphs.push_back({quad, {glyph.id, piece.look, letter.character}});
        }
    }
}

void TextLayout::AddUnderline(const Piece& piece, const Line& line, float left) {
    float width = WidthOf(piece) * style.size;
    const bool isLastInLine = piece.End() >= line.end;
    if (!isLastInLine) width += piece.blanksWidth * style.size;
    const float top = line.box.y + UnderlineTop * style.size;
    underlines.push_back({{left, top, width, UnderlineHeight * style.size}, piece.look});
}

Rect TextLayout::Caret(size_t index) const {
    if (lines.empty()) return {0, 0, 0, LineHeight * style.size};
    const auto line = std::ranges::upper_bound(lines, index, {}, &Line::begin) - 1;
    Rect caret{line->box.x, line->box.y, 0, line->box.height};
    EachPiece(*line, [&](const Piece& piece, float left) {
        if (index >= piece.begin) caret.x = left + CaretOffset(piece, index - piece.begin) * style.size;
    });
    return caret;
}

size_t TextLayout::IndexAt(Vector2 point) const {
    if (lines.empty()) return 0;
    auto line = std::ranges::find_if(lines, [&](const Line& l) { return point.y < l.box.Bottom(); });
    if (line == lines.end()) --line;
    size_t last = line->end;
    // The index where the next line begins belongs to that line.
    const auto next = line + 1;
    if (next != lines.end()) last = std::min(last, size_t(next->begin) - 1);

    const auto distanceTo = [&](size_t index) { return std::abs(Caret(index).x - point.x); };
    size_t nearest = line->begin;
    for (size_t index = line->begin; index <= last; index++)
        if (distanceTo(index) < distanceTo(nearest)) nearest = index;
    return nearest;
}
