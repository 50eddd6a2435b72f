#include "app/media/LineFit.h"

#include <cmath>

static constexpr float Largest = 2.6f, Smallest = 0.4f, Step = 0.05f;
// To fit on one line, items may shrink to this fraction of their size on several lines, which tablets have
// room for. Two items are easier to compare side by side.
static constexpr float MinShareOnOneLine = 0.8f, MinShareOfPair = 0.6f;

float LineFit::ScaleFor(Vector2 room) const {
    float scale = Largest;
    while (scale > Smallest && !Lines(room, scale)) scale -= Step;
    if (leastOnOneLine == 0) return scale;
    const float share = sizes.size() <= 2 ? MinShareOfPair : MinShareOnOneLine;
    const float least = std::max(leastOnOneLine, scale * share);
    for (float small = scale; small > least; small -= Step)
        if (Lines(room, small) == 1) return small;
    return scale;
}

float LineFit::NarrowestWidth(float width) const {
    const int lines = Lines({width, INFINITY}, 1);
    while (lines && Lines({width - 1, INFINITY}, 1) == lines) --width;
    return width;
}

int LineFit::Lines(Vector2 room, float scale) const {
    int count = 0;
    float width = 0, height = 0;
    for (const Vector2 size : sizes) {
        const float needed = size.x * scale + gap;
        if (needed > room.x) return 0;
        if (count == 0 || width + needed > room.x) width = 0, ++count;
        width += needed;
        height = std::max(height, size.y * scale);
    }
    return float(count) * height <= room.y ? count : 0;
}
