#include "engine/draw/GlyphAtlas.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <algorithm>

constexpr int Border = 1; // an empty pixel around each glyph, so it can be drawn at subpixel positions

GlyphAtlas::~GlyphAtlas() {
    if (SDL_GL_GetCurrentContext()) glDeleteTextures(1, &handle);
}

const GlyphAtlas::Cell& GlyphAtlas::Get(const Glyph& glyph) {
    // Each property has its own bits of the key. Sizes are rounded down to a 64th of a pixel, and outlines
    // to a 1024th of the font size, so that they fit into 16 bits each.
    const auto size = uint64_t(glyph.pixelSize * 64), outline = uint64_t(glyph.outline * 1024);
    const uint64_t key = outline << 48 | size << 32 | uint64_t(glyph.id) << 8 | uint64_t(glyph.bold) << 4 |
                         uint64_t(glyph.quarterPixels);
    auto [cell, isNew] = cells.try_emplace(key);
    if (isNew) cell->second = Add(glyph);
    return cell->second;
}

GlyphAtlas::Cell GlyphAtlas::Add(const Glyph& glyph) {
    const float shift = float(glyph.quarterPixels) / 4;
    const float outline = glyph.outline * glyph.pixelSize;
    const Font::Pixels drawn = Font::Get(glyph.bold).Rasterize(glyph.id, glyph.pixelSize, shift, outline);
    // A glyph that's larger than a layer is cut off.
    const int width = std::min(drawn.width + 2 * Border, Side);
    const int height = std::min(drawn.height + 2 * Border, Side);
    MoveToSpaceFor(width, height);
    const Cell cell{.atlasX = uint16_t(nextX),
                    .atlasY = uint16_t(nextY),
                    .width = uint16_t(width),
                    .height = uint16_t(height),
                    .layer = uint16_t(layers - 1),
                    .left = int16_t(drawn.left - Border),
                    .top = int16_t(drawn.top - Border)};
    CopyPixels(drawn, cell);
    nextX += width;
    rowHeight = std::max(rowHeight, height);
    return cell;
}

void GlyphAtlas::CopyPixels(const Font::Pixels& drawn, const Cell& cell) {
    const int firstRow = cell.layer * Side + cell.atlasY; // counted across all layers
    const int copiedWidth = cell.width - 2 * Border, copiedHeight = cell.height - 2 * Border;
    for (int row = 0; row < copiedHeight; row++) {
        const uint8_t* source = &drawn.coverage[size_t(row) * size_t(drawn.width)];
        const int atlasRow = firstRow + Border + row, atlasColumn = cell.atlasX + Border;
        std::copy_n(source, copiedWidth, &pixels[size_t(atlasRow) * Side + size_t(atlasColumn)]);
    }
    MarkChanged(firstRow, firstRow + cell.height);
}

void GlyphAtlas::MarkChanged(int top, int bottom) {
    const bool isFirstChange = changedTop == changedBottom;
    changedTop = isFirstChange ? top : std::min(changedTop, top);
    changedBottom = std::max(changedBottom, bottom);
}

void GlyphAtlas::MoveToSpaceFor(int width, int height) {
    if (nextX + width > Side) { // start a row
        nextX = 0;
        nextY += rowHeight;
        rowHeight = 0;
    }
    if (layers == 0 || nextY + height > Side) { // start a layer
        nextX = 0;
        nextY = 0;
        rowHeight = 0;
        layers++;
        pixels.resize(size_t(layers) * Side * Side);
    }
}

unsigned GlyphAtlas::UpdateTexture() {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (layers > layersOnCard)
        UploadAll();
    else if (changedTop < changedBottom)
        UploadChangedRows();
    changedTop = 0;
    changedBottom = 0;
    return handle;
}

void GlyphAtlas::UploadAll() {
    glDeleteTextures(1, &handle);
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_R8, Side, Side, layers, 0, GL_RED, GL_UNSIGNED_BYTE,
                 pixels.data());
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    layersOnCard = layers;
}

void GlyphAtlas::UploadChangedRows() {
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    int row = changedTop;
    while (row < changedBottom) { // one layer at a time
        const int layer = row / Side, rowInLayer = row % Side;
        const int layerEnd = (layer + 1) * Side;
        const int count = std::min(changedBottom, layerEnd) - row;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, rowInLayer, layer, Side, count, 1, GL_RED,
                        GL_UNSIGNED_BYTE, &pixels[size_t(row) * Side]);
        row += count;
    }
}

void GlyphAtlas::Trim() {
    constexpr int MaxLayers = 12; // a megabyte each
    if (layers <= MaxLayers) return;
    cells.clear();
    pixels.clear();
    nextX = 0;
    nextY = 0;
    rowHeight = 0;
    layers = 0;
    layersOnCard = 0; // so that UpdateTexture replaces the texture
    changedTop = 0;
    changedBottom = 0;
}
