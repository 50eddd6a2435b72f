#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/Font.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <algorithm>

GlyphAtlas::~GlyphAtlas() {
    if (SDL_GL_GetCurrentContext()) glDeleteTextures(1, &handle);
}

const GlyphAtlas::Cell& GlyphAtlas::Get(const Glyph& glyph) {
    auto size = uint64_t(glyph.pixelSize * 64), outline = uint64_t(glyph.outline * 1024);
    uint64_t key = outline << 48 | size << 32 | uint64_t(glyph.id) << 8 | uint64_t(glyph.bold) << 4 |
                   uint64_t(glyph.quarter);
    auto [cell, isNew] = cells.try_emplace(key);
    if (isNew) cell->second = Add(glyph);
    return cell->second;
}

GlyphAtlas::Cell GlyphAtlas::Add(const Glyph& glyph) {
    auto drawn =
        Font::Get(glyph.bold)
            .Rasterize(glyph.id, glyph.pixelSize, float(glyph.quarter) / 4, glyph.outline * glyph.pixelSize);
    // A one-pixel empty border lets glyphs be drawn at subpixel positions.
    int width = std::min(drawn.width + 2, Side), height = std::min(drawn.height + 2, Side);
    if (x + width > Side) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
    }
    if (layers == 0 || y + height > Side) {
        x = y = rowHeight = 0;
        pixels.resize(size_t(++layers) * Side * Side);
    }

    int top = (layers - 1) * Side + y;
    for (int row = 0; row < height - 2; row++)
        std::copy_n(&drawn.coverage[size_t(row) * size_t(drawn.width)], width - 2,
                    &pixels[size_t(top + row + 1) * Side + size_t(x) + 1]);
    if (changedTop == changedBottom) changedTop = changedBottom = top;
    changedTop = std::min(changedTop, top);
    changedBottom = std::max(changedBottom, top + height);

    Cell cell{uint16_t(x),           uint16_t(y),          uint16_t(width),
              uint16_t(height),      uint16_t(layers - 1), int16_t(drawn.left - 1),
              int16_t(drawn.top - 1)};
    x += width;
    rowHeight = std::max(rowHeight, height);
    return cell;
}

unsigned GlyphAtlas::Handle() {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (layers > layersOnCard) {
        glDeleteTextures(1, &handle);
        glGenTextures(1, &handle);
        glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
        glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_R8, Side, Side, layers, 0, GL_RED, GL_UNSIGNED_BYTE,
                     pixels.data());
        for (auto filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
        layersOnCard = layers;
    } else if (changedTop < changedBottom) {
        glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
        for (int row = changedTop; row < changedBottom;) {
            int layer = row / Side, rows = std::min(changedBottom, (layer + 1) * Side) - row;
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, row % Side, layer, Side, rows, 1, GL_RED,
                            GL_UNSIGNED_BYTE, &pixels[size_t(row) * Side]);
            row += rows;
        }
    }
    changedTop = changedBottom = 0;
    return handle;
}

void GlyphAtlas::Trim() {
    if (layers <= 12) return;
    cells.clear();
    pixels.clear();
    x = y = rowHeight = layers = layersOnCard = changedTop = changedBottom = 0;
}
