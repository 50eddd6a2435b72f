// Glyphs rendered to pixels, kept in one texture with several layers.
#pragma once

#include "engine/draw/Font.h"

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
        float outline = 0;     // expands it on all sides by this much, for a font size of 1
        int quarterPixels = 0; // how far it's shifted to the right
    };
    // A glyph's place in the atlas, in pixels.
    struct Cell {
        uint16_t atlasX = 0, atlasY = 0, width = 0, height = 0, layer = 0;
        int16_t left = 0, top = 0; // from the glyph's origin on the baseline
    };

    GlyphAtlas() = default;
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;

    const Cell& Get(const Glyph& glyph);
    unsigned UpdateTexture(); // adds all glyphs requested so far, and returns the texture's handle
    // Clears the atlas if it has too many glyphs. Only call this when no page is waiting to be drawn.
    void Trim();

private:
    Cell Add(const Glyph& glyph);
    void MoveToSpaceFor(int width, int height); // moves nextX and nextY to where a cell of this size fits
    void CopyPixels(const Font::Pixels& drawn, const Cell& cell);
    void MarkChanged(int top, int bottom);
    void UploadAll();
    void UploadChangedRows();

    std::unordered_map<uint64_t, Cell> cells; // keyed by all of a glyph's properties
    std::vector<uint8_t> pixels;              // pixels of all layers

    // Cells fill a layer in rows, from left to right. The next one goes here, on the last layer.
    int nextX = 0, nextY = 0;
    int rowHeight = 0; // so far
    int layers = 0;

    unsigned handle = 0;
    int layersOnCard = 0;
    int changedTop = 0, changedBottom = 0; // pixel rows not uploaded yet, counted across all layers
};
