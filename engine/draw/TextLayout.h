// A text broken into lines: how large it is, and where each of its letters stands.
//
// Texts know <b>, <u>, <color=#RRGGBB> or <color=#RGB>, <br> and <space=-3>, a gap in the units of the font
// size or, below 0, an overlap; what is no tag is shown as it stands.
// A character is one code point of the text without its tags.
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
    float size = 16; // in points; a line is 1.2 times as high
    bool bold = false;
    bool wraps = true;
    TextAlign align = TextAlign::Left;
    float spacing = 0; // between letters, in the lengths of the font size

    bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
    static constexpr float LineHeight = 1.2f; // for a font size of 1

    struct Line {
        Rect box;            // as wide as its letters
        uint32_t begin, end; // its characters, a line break at its end not among them
    };
    using Quad = std::array<Vector2, 4>; // top left, top right, bottom right, bottom left

    void Set(std::string_view text, const TextStyle& style); // costs nothing if neither has changed

    // The size within a width: infinity asks for the natural size, 0 for the narrowest. The lines stay.
    Vector2 Measure(float width) const;

    void Arrange(float width); // breaks the text into lines that fit, and aligns them within the width
    Vector2 Size() const;      // of the lines
    std::span<const Line> Lines() const { return lines; }

    // Where each character stands, measured from the text's upper left corner. Blanks have a quad too, line
    // breaks have none. Whoever moves the corners moves the letter, until the next Arrange.
    std::span<Quad> Quads();
    // Holds until the next Arrange, too.
    void SetColor(size_t character, Color color);

    // A caret stands before the character of its index, or at the end. Line breaks are characters too.
    Rect Caret(size_t index) const; // without a width
    size_t IndexAt(Vector2 point) const;

private:
    friend class Painter;
    friend class PaintedPage;

    // A word with the blanks behind it. A word is in several pieces, joined to each other, where its look or
    // its direction changes, and a long one in its letters. From right to left, blanks are a piece of their
    // own.
    struct Piece {
        const Word* word;
        uint32_t begin; // its first character
        uint16_t blanks = 0;
        uint16_t look = 0;
        uint8_t level = 0; // as ReadingOrder knows it
        bool startsLine = false;
        bool joined = false;   // to the piece before
        bool maySplit = false; // from it, if the word is wider than its line
        float blanksWidth = 0; // for a font size of 1, as in words

        bool IsFromRight() const { return level % 2 == 1; }
    };
    struct Letter {
        static constexpr uint16_t Blank = 0xFFFF;
        uint16_t glyph = Blank;
        uint16_t look = 0;
        uint32_t character = 0;
    };
    struct Underline {
        Rect box;
        uint16_t look;
    };

    void Add(const TextRun& run, std::span<const uint8_t> levels); // of its bytes
    float WidthOf(const Piece& piece) const;
    float PlaceBehind(const Piece& piece, size_t characters) const;
    template <class Found> void BreakLines(float width, Found found) const;
    template <class Found> void EachPiece(const Line& line, Found found) const;
    void PlaceLetters();
    void PlaceLetters(const Piece& piece, Vector2 start, std::vector<std::pair<Quad, Letter>>& further);

    std::string text;
    TextStyle style;
    std::vector<TextRun::Look> looks;
    size_t firstOwnLook = 0; // of a single character
    std::vector<Piece> pieces;
    std::vector<Line> lines;

    // Made when they are first asked for. Characters that are drawn with several glyphs have the further ones
    // behind the last character.
    std::vector<Quad> quads;
    std::vector<Letter> letters;
    std::vector<Underline> underlines;
    size_t characterCount = 0;
};
