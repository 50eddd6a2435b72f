// One weight of the typeface: turns words into glyphs, and glyphs into pixels. Missing letters come from the
// device's fonts. If those don't have them either, letters are shown as boxes and emoji are left out.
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

// Lengths are for a font size of 1, measured from the start of the word's baseline, with y down.
struct Word {
    struct Glyph {
        uint16_t id;
        uint16_t character; // its index in the word
        Vector2 position;
    };
    std::vector<Glyph> glyphs;
    std::vector<float> ends; // each character's right edge, or its left edge in right-to-left text
    float width = 0;

    size_t CharacterCount() const { return ends.size(); }
};

class Font {
public:
    // A glyph's bounding box, in whole pixels from its origin on the baseline, with y down.
    struct Pixels {
        int left, top, width, height;
        std::vector<uint8_t> coverage;
    };

    static void Load(const std::filesystem::path& folder); // loads both weights; call before measuring text
    static const Font& Get(bool bold);

    explicit Font(const std::string& file);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    const Word& Shape(std::string_view word, bool fromRight = false) const; // cached forever
    const Rect& InkBounds(uint16_t glyph) const; // from its origin on the baseline, for a font size of 1
    float BlankWidth() const { return blankWidth; }

    // `shift` moves the glyph right by a fraction of a pixel; `outline` expands it on all sides, in pixels.
    Pixels Rasterize(uint16_t glyph, float pixelSize, float shift, float outline = 0) const;

private:
    struct Face;
    struct Source { // a glyph's font, and its number in that font
        const Face* face;
        uint32_t glyph;
        auto operator<=>(const Source&) const = default;
    };
    struct Libraries;
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    struct Part { // a run of letters in a word that share a font
        size_t begin, end;
        const Face* face;
    };

    const Face& FaceFor(char32_t letter, const Face& previous) const;
    const Face& DeviceFaceFor(char32_t letter) const;
    const Face* FindOnDevice(char32_t letter) const;
    std::vector<Part> SplitByFace(std::string_view text) const;
    void ShapePart(const Part& part, std::string_view text, bool fromRight, Word& word) const;
    uint16_t FindOrAddId(const Source& source) const;
    Source SourceOf(uint16_t glyph) const;

    std::unique_ptr<Libraries> libraries;
    using Words = std::unordered_map<std::string, Word, Hash, std::equal_to<>>;
    mutable Words words, wordsFromRight;
    mutable std::vector<std::optional<Rect>> inks;
    float blankWidth;
};
