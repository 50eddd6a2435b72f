#include "engine/draw/TextLayout.h"
#include "engine/draw/Font.h"
#include "engine/draw/ReadingOrder.h"

#include <algorithm>
#include <limits>

namespace {

// For a font size of 1, measured from the top of a line. Capitals are nearly centered vertically.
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

// A word with more letters than this, such as a long name, can be split if it's wider than a line.
constexpr size_t MaxLetters = 16;

// Where a long word can be split next. That's only between two ASCII characters, since any others have
// several bytes, and some scripts join their letters.
size_t NextSplit(std::string_view text, size_t begin, size_t wordEnd) {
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
    size_t begin, lettersEnd, end; // `end` includes trailing spaces, `lettersEnd` doesn't
    bool isJoined = false;         // to the previous part, even if that's in the previous run
    bool isLineBreak = false;
};

std::vector<Part> SplitIntoParts(std::string_view text, std::span<const uint8_t> levels) {
    std::vector<Part> parts;
    bool isNextJoined = true; // the first part may continue the previous run's word
    // Where the latest long word ends. The whole word is split into letters, even when only a few are left.
    size_t longWordEnd = 0;
    size_t begin = 0;
    while (begin < text.size()) {
        if (text[begin] == '\n') {
            parts.push_back({.begin = begin, .lettersEnd = begin, .end = begin + 1, .isLineBreak = true});
            isNextJoined = false;
            begin++;
            continue;
        }
        // A part's letters end with the word or, in a long word, at the next split. They end earlier if the
        // reading direction changes.
        const size_t wordEnd = WordEnd(text, begin), levelEnd = LevelEnd(levels, begin);
        if (wordEnd - begin > MaxLetters) longWordEnd = wordEnd;
        const bool isInLongWord = begin < longWordEnd;
        const size_t splitEnd = isInLongWord ? NextSplit(text, begin, wordEnd) : wordEnd;
        const size_t lettersEnd = std::min(splitEnd, levelEnd);

        // In right-to-left text, spaces are separate parts, since they're to the left of their word.
        const bool isWordFromRight = levels[begin] % 2 == 1 && lettersEnd > begin;
        const size_t end = isWordFromRight ? lettersEnd : BlanksEnd(text, lettersEnd, levelEnd);
        parts.push_back({.begin = begin, .lettersEnd = lettersEnd, .end = end, .isJoined = isNextJoined});

        const bool continuesWord = lettersEnd < wordEnd;
        const bool isBeforeSpace = end < text.size() && IsBlank(text[end]); // lines don't wrap before spaces
        isNextJoined = continuesWord || isBeforeSpace;
        begin = end;
    }
    return parts;
}

// The reading level of each byte in the runs' text.
std::vector<uint8_t> LevelsOf(const std::vector<TextRun>& runs) {
    std::string text;
    for (const TextRun& run : runs) text += run.text;
    std::vector<uint8_t> levels = ReadingOrder::Levels(text);
    levels.resize(text.size()); // Levels returns none if everything is read from left to right
    return levels;
}

TextLayout::Quad QuadOf(const Rect& rect) {
    return {
        {{rect.x, rect.y}, {rect.Right(), rect.y}, {rect.Right(), rect.Bottom()}, {rect.x, rect.Bottom()}}};
}

} // namespace

uint32_t TextLayout::Piece::End() const { return begin + uint32_t(word->CharacterCount()) + blanks; }

void TextLayout::Set(std::string_view newText, const TextStyle& newStyle) {
    if (text == newText && style == newStyle) return;
    text = newText;
    style = newStyle;
    looks.clear();
    pieces.clear();
    const bool hasMarkup = text.find('<') != text.npos;
    const std::vector<TextRun> runs = hasMarkup ? ParseMarkup(text) : std::vector<TextRun>{{text, {}}};
    const std::vector<uint8_t> readingLevels = LevelsOf(runs);
    size_t runBegin = 0;
    for (const TextRun& run : runs) {
        AddRun(run, std::span(readingLevels).subspan(runBegin, run.text.size()));
        runBegin += run.text.size();
    }
    // AddRun only adds looks for text. If there are only tags, the piece of a <space> tag still needs one.
    if (looks.empty()) looks.push_back({.bold = style.bold});
    sharedLookCount = looks.size(); // SetColor adds others for single characters
    Arrange(Infinity);              // until the caller gives it a width
}

void TextLayout::AddRun(const TextRun& run, std::span<const uint8_t> readingLevels) {
    if (run.space != 0) {
        AddSpace(run.space);
        return;
    }
    looks.push_back(run.look);
    looks.back().bold |= style.bold;
    const Font& font = Font::Get(looks.back().bold);
    const auto look = uint16_t(looks.size() - 1);
    for (const Part& part : SplitIntoParts(run.text, readingLevels)) {
        if (part.isLineBreak) {
            AddLineBreak(look);
            continue;
        }
        Piece piece{.begin = 0, .look = look, .level = readingLevels[part.begin]};
        const std::string_view word = run.text.substr(part.begin, part.lettersEnd - part.begin);
        piece.word = &font.Shape(word, piece.IsFromRight());
        piece.blanks = uint16_t(part.end - part.lettersEnd);
        piece.blanksWidth = float(piece.blanks) * (font.BlankWidth() + style.spacing);
        const bool startsRun = part.begin == 0;
        AddPiece(piece, part.isJoined, startsRun);
    }
}

void TextLayout::AddPiece(Piece piece, bool isJoined, bool startsRun) {
    if (!pieces.empty()) {
        const Piece& previous = pieces.back();
        piece.begin = previous.End();
        piece.isJoined = isJoined && previous.blanks == 0;   // the previous run may have ended with blanks
        piece.maySplitBefore = piece.isJoined && !startsRun; // a word isn't split where its look changes
    }
    pieces.push_back(piece);
}

// Widens the previous piece, or adds an empty one if the text starts with the space.
void TextLayout::AddSpace(float width) {
    if (pieces.empty()) pieces.push_back({.word = &EmptyWord, .begin = 0});
    pieces.back().blanksWidth += width / style.size;
}

void TextLayout::AddLineBreak(uint16_t look) {
    if (pieces.empty()) pieces.push_back({.word = &EmptyWord, .begin = 0}); // the line before the break
    const uint32_t begin = pieces.back().End() + 1;
    pieces.push_back({.word = &EmptyWord, .begin = begin, .look = look, .followsLineBreak = true});
}

float TextLayout::WidthOf(const Piece& piece) const {
    return piece.word->width + float(piece.word->CharacterCount()) * style.spacing;
}

// The caret's position after this many characters of a piece, from its left side, for a font size of 1.
float TextLayout::CaretOffset(const Piece& piece, size_t characters) const {
    const size_t letterCount = piece.word->CharacterCount();
    if (characters == 0) return piece.IsFromRight() ? WidthOf(piece) + piece.blanksWidth : 0;
    if (characters <= letterCount) return OffsetAfterLetter(piece, characters);
    return OffsetAfterBlank(piece, characters - letterCount);
}

float TextLayout::OffsetAfterLetter(const Piece& piece, size_t count) const {
    const auto& ends = piece.word->ends;
    const size_t lettersToTheLeft = piece.IsFromRight() ? ends.size() - count : count;
    return ends[count - 1] + float(lettersToTheLeft) * style.spacing;
}

// In right-to-left text, a piece with blanks has no letters.
float TextLayout::OffsetAfterBlank(const Piece& piece, size_t count) const {
    const float wordWidth = WidthOf(piece);
    // The position is beyond this piece. If no other piece follows, the caret goes to the end of the word.
    if (piece.blanks == 0) return wordWidth;
    const size_t blanksBefore = std::min(count, size_t(piece.blanks));
    const float widthBefore = piece.blanksWidth * float(blanksBefore) / piece.blanks;
    return piece.IsFromRight() ? wordWidth + piece.blanksWidth - widthBefore : wordWidth + widthBefore;
}

// The width from this piece up to the next place where a line may end, for a font size of 1. At the start
// of a word, that's the whole word, so it moves to the next line before it's split. Inside a long word,
// it's the part up to the next split.
float TextLayout::UnbreakableWidth(size_t firstPiece) const {
    const bool isInsideWord = pieces[firstPiece].maySplitBefore;
    float width = WidthOf(pieces[firstPiece]);
    for (size_t i = firstPiece + 1; i < pieces.size() && pieces[i].isJoined; i++) {
        if (isInsideWord && pieces[i].maySplitBefore) break;
        width += WidthOf(pieces[i]);
    }
    return width;
}

// Whether a piece begins the next line instead of continuing this one. `maxWidth` is for a font size of 1.
bool TextLayout::StartsNextLine(size_t index, const OpenLine& line, float maxWidth) const {
    const Piece& piece = pieces[index];
    const bool startsWord = !piece.isJoined;
    const bool canStartLine = index > line.firstPiece && (startsWord || piece.maySplitBefore);
    if (!canStartLine) return false;
    if (piece.followsLineBreak) return true;
    const bool isLineEmpty = line.width <= 0; // its first word stays, even if it's too wide
    return !isLineEmpty && line.widthWithBlanks + UnbreakableWidth(index) > maxWidth;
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
        // The line's `width` leaves out the blanks at its end, so it only grows when letters follow them.
        const Piece& piece = pieces[i];
        line.widthWithBlanks += WidthOf(piece);
        const bool hasLetters = piece.word->width > 0;
        if (hasLetters) line.width = line.widthWithBlanks;
        line.widthWithBlanks += piece.blanksWidth;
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
    quads.clear(); // PlaceLetters makes new ones when they're needed
    BreakLines(width, [&](size_t first, size_t end, float lineWidth) {
        const float height = LineHeight * style.size;
        const float top = float(lines.size()) * height;
        lines.push_back({.box = {0, top, lineWidth * style.size, height},
                         .begin = pieces[first].begin,
                         .end = pieces[end - 1].End()});
    });
    if (style.align == TextAlign::Left) return;
    if (std::isinf(width)) width = Size().x; // without a limit, lines are aligned with the longest one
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
        const bool isOnlySpaces = linePieces[end - 1].word->CharacterCount() == 0;
        if (!isOnlySpaces) break;
        levels[end - 1] = ReadingOrder::LeftToRight;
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
    PlaceLetters();
    return std::span(quads).first(characterCount);
}

// A recolored character gets its own look.
void TextLayout::SetColor(size_t character, Color color) {
    PlaceLetters();
    for (Letter& letter : letters) {
        if (letter.character != character) continue;
        const bool sharesLook = letter.look < sharedLookCount;
        if (sharesLook) {
            looks.push_back(looks[letter.look]);
            letter.look = uint16_t(looks.size() - 1);
        }
        looks[letter.look].color = color;
    }
}

// Makes the quads of all letters, unless they're still there from the last time.
void TextLayout::PlaceLetters() {
    if (!quads.empty()) return;
    looks.resize(sharedLookCount); // forgets the colors of single characters
    letters.clear();
    underlines.clear();
    // A character's further glyphs come last, so that the quad at an index belongs to the character there.
    ExtraGlyphs extraGlyphs;
    for (const Line& line : lines)
        EachPiece(line, [&](const Piece& piece, float left) {
            const Vector2 start{left, line.box.y + Baseline * style.size};
            const size_t firstQuad = quads.size();
            AddQuads(piece, start);
            PlaceGlyphs(piece, start, firstQuad, extraGlyphs);
            if (looks[piece.look].underlined) AddUnderline(piece, line, left);
        });
    characterCount = quads.size();
    for (const auto& [quad, letter] : extraGlyphs) {
        quads.push_back(quad);
        letters.push_back(letter);
    }
}

// Adds a quad for each character and blank. A character's quad is empty until PlaceGlyphs gives it the size
// of its glyph. An accent that's part of a letter has no glyph, so its quad stays empty, at the letter's
// end.
void TextLayout::AddQuads(const Piece& piece, Vector2 start) {
    for (size_t count = 1; count <= piece.word->CharacterCount(); count++) {
        const float x = start.x + CaretOffset(piece, count) * style.size;
        quads.push_back(QuadOf({x, start.y, 0, 0}));
    }
    const float blankWidth = (Font::Get(looks[piece.look].bold).BlankWidth() + style.spacing) * style.size;
    const float wordEnd = start.x + WidthOf(piece) * style.size;
    for (int i = 0; i < piece.blanks; i++)
        quads.push_back(QuadOf({wordEnd + float(i) * blankWidth, start.y, blankWidth, 0}));
    while (letters.size() < quads.size())
        letters.push_back(
            {.glyph = Letter::Blank, .look = piece.look, .character = uint32_t(letters.size())});
}

// `firstQuad` is the index of the quad for the piece's first character.
void TextLayout::PlaceGlyphs(const Piece& piece, Vector2 start, size_t firstQuad, ExtraGlyphs& extraGlyphs) {
    const Font& font = Font::Get(looks[piece.look].bold);
    const size_t characters = piece.word->CharacterCount();
    for (const Word::Glyph& glyph : piece.word->glyphs) {
        const Rect ink = font.InkBounds(glyph.id);
        const size_t charactersToTheLeft =
            piece.IsFromRight() ? characters - 1 - glyph.character : glyph.character;
        const Vector2 spacing{float(charactersToTheLeft) * style.spacing, 0};
        const Vector2 corner = start + (glyph.position + ink.Position() + spacing) * style.size;
        const Quad quad = QuadOf({corner.x, corner.y, ink.width * style.size, ink.height * style.size});

        const size_t quadIndex = firstQuad + glyph.character;
        Letter& letter = letters[quadIndex];
        // A character has a single quad. If it consists of several glyphs, all but the first are extra ones.
        const bool isFirstGlyph = letter.glyph == Letter::Blank;
        if (isFirstGlyph) {
            letter.glyph = glyph.id;
            quads[quadIndex] = quad;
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
        // Pieces come in the order of the text, so the last one that begins at or before the index decides.
        if (index >= piece.begin) caret.x = left + CaretOffset(piece, index - piece.begin) * style.size;
    });
    return caret;
}

size_t TextLayout::IndexAt(Vector2 point) const {
    if (lines.empty()) return 0;
    auto line = std::ranges::find_if(lines, [&](const Line& l) { return point.y < l.box.Bottom(); });
    if (line == lines.end()) --line;
    size_t last = line->end;
    // The end of a wrapped line is also the start of the next line, which is where that caret is shown.
    const auto next = line + 1;
    if (next != lines.end()) last = std::min(last, size_t(next->begin) - 1);

    const auto distanceTo = [&](size_t index) { return std::abs(Caret(index).x - point.x); };
    size_t nearest = line->begin;
    for (size_t index = line->begin; index <= last; index++)
        if (distanceTo(index) < distanceTo(nearest)) nearest = index;
    return nearest;
}
