// PixelAt: reads a pixel that was drawn.
#pragma once

#include "engine/draw/Display.h"

#include <GLES3/gl3.h>

#include <array>

// In pixels from the upper left corner of the screen or texture.
inline Color PixelAt(Vector2 place, const Target& target = Display::Screen()) {
    const int x = int(place.x), y = int(place.y);
    const int row = target.framebuffer ? y : target.height - 1 - y; // window rows start at the bottom
    std::array<uint8_t, 4> is{};
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glReadPixels(x, row, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, is.data());
    return Color{float(is[0]), float(is[1]), float(is[2]), float(is[3])} * (1 / 255.f);
}
