// Text broken into lines, with its size and the position of each letter.
//
// The tags are <b>, <u>, <color=#RRGGBB> or <color=#RGB>, <br> and <space=-3>, a gap (or an overlap, if
// negative) in the unit of the font size. Anything else in angle brackets is shown as is. A character is one
// code point of the text, not counting tags.
#pragma once

#include "engine/base/Enum.h"
#include "engine/draw/Markup.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>

struct Word;

ENUM(TextAlign, Left, Center, Right)

struct TextStyle {
    float size = 16; // in points; a line is 1.2 times this height
    bool bold = false;
    bool wraps = true;
    TextAlign align = TextAlign::Left;
    float spacing = 0; // between letters, in the same unit as the font size

    bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
    static constexpr float LineHeight = 1.2f; // for a font size of 1

    struct Line {
        Rect box;            // as wide as its letters
        uint32_t begin, end; // caret indices, excluding a line break at the end
    };
    using Quad = std::array<Vector2, 4>; // top left, top right, bottom right, bottom left

    void Set(std::string_view text, const TextStyle& style); // costs nothing if neither has changed

    // The text's size for a width: infinity gives the natural size, 0 the narrowest. The lines don't change.
    Vector2 Measure(float width) const;

    void Arrange(float width); // breaks the text into lines that fit and aligns them within the width
    Vector2 Size() const;      // total size of all lines
    std::span<const Line> Lines() const { return lines; }

    // The corners of each character, from the text's top left corner. Spaces have a quad too, but line breaks
    // don't. Moving the corners moves the letter until the next Arrange.
    std::span<Quad> Quads();
    // Changes the color of a character, given by its index in Quads(), until the next Arrange.
    void SetColor(size_t character, Color color);

    // A caret goes before the character at its index, or at the end. Its index also counts line breaks.
    Rect Caret(size_t index) const; // zero width
    size_t IndexAt(Vector2 point) const;

private:
    friend class Painter;
    friend class PaintedPage;

    // A word with its trailing spaces. A word whose look or direction changes consists of several joined
    // pieces, and a long one has a piece for each letter. In right-to-left text, spaces are a separate piece.
    struct Piece {
        const Word* word = nullptr;
        uint32_t begin; // index of its first character
        uint16_t blanks = 0;
        uint16_t look = 0;
        uint8_t level = 0; // reading direction, from ReadingOrder
        bool followsLineBreak = false;
        bool isJoined = false;       // joined to the previous piece, so no line starts here
        bool maySplitBefore = false; // a line may still start here if the word is wider than a line
        float blanksWidth = 0;       // for a font size of 1, as in Word

        bool IsFromRight() const { return level % 2 == 1; }
        uint32_t End() const; // index after its last character
    };
    struct Letter {
        static constexpr uint16_t Blank = 0xFFFF;
        uint16_t glyph = Blank;
        uint16_t look = 0;
        uint32_t character = 0;
    };
    struct OpenLine { // a line that's being filled; widths are for a font size of 1
        size_t firstPiece = 0;
        float widthWithBlanks = 0, width = 0; // with and without the blanks at its end
    };
    using ExtraGlyphs = std::vector<std::pair<Quad, Letter>>;
    struct Underline {
        Rect box;
        uint16_t look;
    };

    void AddRun(const TextRun& run, std::span<const uint8_t> readingLevels); // one level per byte
    void AddPiece(Piece piece, bool isJoined, bool startsRun);
    void AddSpace(float width); // in the unit of the font size
    void AddLineBreak(uint16_t look);
    float WidthOf(const Piece& piece) const;
    float CaretOffset(const Piece& piece, size_t characters) const;
    float OffsetAfterLetter(const Piece& piece, size_t count) const;
    float OffsetAfterBlank(const Piece& piece, size_t count) const;
    float UnbreakableWidth(size_t firstPiece) const;
    bool StartsNextLine(size_t index, const OpenLine& line, float maxWidth) const;
    template <class OnLine> void BreakLines(float width, OnLine onLine) const;
    std::span<const Piece> PiecesOf(const Line& line) const;
    template <class OnPiece> void EachPiece(const Line& line, OnPiece onPiece) const;
    void PlaceLetters();
    void AddQuads(const Piece& piece, Vector2 start);
    void PlaceGlyphs(const Piece& piece, Vector2 start, size_t firstQuad, ExtraGlyphs& extraGlyphs);
    void AddUnderline(const Piece& piece, const Line& line, float left);

    std::string text;
    TextStyle style;
    std::vector<TextRun::Look> looks;
    size_t sharedLookCount = 0; // the looks after these belong to single characters, from SetColor
    std::vector<Piece> pieces;
    std::vector<Line> lines;

    // Created on first request. If a character has several glyphs, the extras come after the last character.
    std::vector<Quad> quads;
    std::vector<Letter> letters;
    std::vector<Underline> underlines;
    size_t characterCount = 0;
};
