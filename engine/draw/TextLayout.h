// A text broken into lines: how large it is, and where each of its letters stands.
//
// Texts know <b>, <u>, <color=#RRGGBB> or <color=#RGB>, and <br>; what is no tag is shown as it stands.
// A character is one code point of the text without its tags.
#pragma once

#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum class TextAlign : uint8_t { Left, Center, Right };

struct TextStyle {
    float size = 16; // in points; a line is 1.2 times as high
    bool bold = false;
    bool wraps = true;
    TextAlign align = TextAlign::Left;

    bool operator==(const TextStyle&) const = default;
};

// Loads the typeface. To be called before the first text is measured.
void LoadFonts(const std::filesystem::path& folder);

// Makes any text show as it stands, as names that users typed should.
std::string Literal(std::string_view text);

class TextLayout {
public:
    static constexpr float LineHeight = 1.2f; // for a font size of 1

    using Quad = std::array<Vector2, 4>; // top left, top right, bottom right, bottom left

    struct Line {
        float x, y, width;   // its top left corner
        uint32_t begin, end; // its characters, the line break not among them
    };

    void Set(std::string_view text, const TextStyle& style); // costs nothing if neither has changed

    // The size within a width: infinity asks for the natural size, 0 for the narrowest. Leaves the lines as
    // they are.
    Vector2 Measure(float width) const;

    // Breaks the text into lines that fit into a width, and aligns them in it.
    void Arrange(float width);
    Vector2 Size() const; // of what was arranged
    std::span<const Line> Lines() const;

    // Where letters are drawn, in points from the top left of the text. Quad k belongs to character k of the
    // text without its line breaks. Whoever moves corners moves the letters, until the next Arrange.
    std::span<Quad> Quads();

    // An index counts characters, line breaks too.
    Rect Caret(size_t index) const; // without a width
    size_t IndexAt(Vector2 point) const;
};
