#include "app/media/LineFit.h"

#include <cmath>

static constexpr float Largest = 1.8f, Smallest = 0.4f, Step = 0.05f;

float LineFit::ScaleFor(Vector2 room) const {
    if (leastOnOneLine > 0)
        for (float scale = Largest; scale > leastOnOneLine; scale -= Step)
            if (Lines(room, scale) == 1) return scale;
    float scale = Largest;
    while (scale > Smallest && !Lines(room, scale)) scale -= Step;
    return scale;
}

float LineFit::NarrowestWidth(float width) const {
    const int lines = Lines({width, INFINITY}, 1);
    while (lines && Lines({width - 1, INFINITY}, 1) == lines) --width;
    return width;
}

int LineFit::Lines(Vector2 room, float scale) const {
    int count = 1;
    float width = 0, height = 0;
    for (const Vector2 size : sizes) {
        const float needed = size.x * scale + gap;
        if (needed > room.x) return 0;
        if (width + needed > room.x) width = 0, ++count;
        width += needed;
        height = std::max(height, size.y * scale);
    }
    return float(count) * height <= room.y ? count : 0;
}
