// The typeface in one weight: turns words into glyphs, and glyphs into pixels. Letters that it doesn't have
// are taken from the fonts of the device. If none has them, a box stands for a letter, and emoji are left
// out.
#pragma once

#include "engine/base/Vector.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// Lengths are for a font size of 1, from the word's start on its baseline, y downwards.
struct Word {
    struct Glyph {
        uint16_t id;
        uint16_t character;
        Vector2 position;
    };
    std::vector<Glyph> glyphs;
    std::vector<float> ends; // of its characters: their left sides, if it is read from right to left
    float width = 0;
};

class Font {
public:
    // The box that a glyph covers, in whole pixels from its place on the baseline, y downwards.
    struct Pixels {
        int left, top, width, height;
        std::vector<uint8_t> coverage;
    };

    static void Load(const std::filesystem::path& folder); // both weights, before any text is measured
    static const Font& Get(bool bold);

    explicit Font(const std::string& file);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    const Word& Shape(std::string_view word, bool fromRight = false) const; // remembered for ever
    const Rect& Ink(uint16_t glyph) const; // from its place on the baseline, for a font size of 1
    float BlankWidth() const { return blankWidth; }

    // `shift` moves the glyph right by a part of a pixel, `outline` makes it larger on all sides, in pixels.
    Pixels Rasterize(uint16_t glyph, float pixelSize, float shift, float outline = 0) const;

private:
    struct Face;
    struct Source { // of a glyph: a font, and the glyph's number there
        const Face* face;
        uint32_t glyph;
        auto operator<=>(const Source&) const = default;
    };
    struct Libraries;
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    const Face& FaceFor(char32_t letter, const Face& before) const;
    const Face& FindOnDevice(char32_t letter) const;
    struct Part { // of a word, whose letters one font has
        size_t begin, end;
        const Face* face;
    };
    void Add(const Part& part, std::string_view text, bool fromRight, Word& word) const;
    uint16_t Number(const Source& source) const;
    Source SourceOf(uint16_t glyph) const;

    std::unique_ptr<Libraries> libraries;
    using Words = std::unordered_map<std::string, Word, Hash, std::equal_to<>>;
    mutable Words words, wordsFromRight;
    mutable std::vector<std::optional<Rect>> inks;
    float blankWidth;
};
