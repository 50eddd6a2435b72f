// Glyphs as the screen shows them, in one texture of several layers.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

class GlyphAtlas {
public:
    static constexpr int Side = 1024;         // of a layer, in pixels
    static constexpr float LargestSize = 480; // of a font whose every glyph has room in a layer

    struct Glyph {
        bool bold;
        uint16_t id;
        float pixelSize;
        float outline = 0; // by which it is larger all around, for a font size of 1
        int quarter = 0;   // moves it right by so many quarters of a pixel
    };
    // Where a glyph lies in its layer, and how far it reaches from its place on the baseline, in pixels.
    struct Cell {
        uint16_t x = 0, y = 0, width = 0, height = 0, layer = 0;
        int16_t left = 0, top = 0;
    };

    GlyphAtlas() = default;
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;

    const Cell& Get(const Glyph& glyph);
    unsigned Handle(); // of the texture, which then has all glyphs that were asked for
    void Trim();       // forgets all glyphs when they have become too many

private:
    Cell Add(const Glyph& glyph);

    std::unordered_map<uint64_t, Cell> cells;
    std::vector<uint8_t> pixels; // of all layers
    int x = 0, y = 0, rowHeight = 0, layers = 0;

    unsigned handle = 0;
    int layersOnCard = 0;
    int changedTop = 0, changedBottom = 0; // rows over all layers that are newer than on the card
};
