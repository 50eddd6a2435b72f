// Glyphs rendered to pixels, kept in one texture with several layers.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

class GlyphAtlas {
public:
    static constexpr int Side = 1024;         // layer width and height in pixels
    static constexpr float LargestSize = 480; // the largest font size whose glyphs all fit in a layer

    struct Glyph {
        bool bold;
        uint16_t id;
        float pixelSize;
        float outline = 0; // expands it on all sides by this much, for a font size of 1
        int quarter = 0;   // shifts it right by this many quarter pixels
    };
    // Where a glyph is in its layer, and its extent from its origin on the baseline, in pixels.
    struct Cell {
        uint16_t x = 0, y = 0, width = 0, height = 0, layer = 0;
        int16_t left = 0, top = 0;
    };

    GlyphAtlas() = default;
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;

    const Cell& Get(const Glyph& glyph);
    unsigned Handle(); // the texture, updated with all glyphs requested so far
    void Trim();       // clears the atlas if it has too many glyphs

private:
    Cell Add(const Glyph& glyph);
    void FindSpace(int width, int height); // moves on to where a cell of this size fits
    void MarkChanged(int top, int bottom);
    void UploadAll();
    void UploadChangedRows();

    std::unordered_map<uint64_t, Cell> cells; // keyed by all of a glyph's properties
    std::vector<uint8_t> pixels;              // pixels of all layers

    // Cells fill a layer in rows, from left to right. The next one goes here, on the last layer.
    int x = 0, y = 0;
    int rowHeight = 0;
    int layers = 0;

    unsigned handle = 0;
    int layersOnCard = 0;
    int changedTop = 0, changedBottom = 0; // pixel rows not uploaded yet, counted across all layers
};
