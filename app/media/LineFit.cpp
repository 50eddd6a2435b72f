#include "app/media/LineFit.h"

#include <cmath>

static constexpr float MaxScale = 2.6f, MinScale = 0.4f, ScaleStep = 0.05f;
// To fit on one line, items may shrink to this fraction of the size they'd have on several lines.
static constexpr float MinShareOnOneLine = 0.8f, MinShareOfPair = 0.6f;

float LineFit::ScaleFor(Vector2 space) const {
    float scale = MaxScale;
    while (scale > MinScale && CountLines(space, scale) == 0) scale -= ScaleStep; // until they fit
    if (minScaleOnOneLine == 0) return scale; // any number of lines will do

    // One line is better, even if the items have to be a little smaller for it. Two items may shrink even
    // more, since they're easier to compare side by side.
    const float minShare = sizes.size() <= 2 ? MinShareOfPair : MinShareOnOneLine;
    const float limit = std::max(minScaleOnOneLine, scale * minShare);
    for (float oneLineScale = scale; oneLineScale > limit; oneLineScale -= ScaleStep)
        if (CountLines(space, oneLineScale) == 1) return oneLineScale;
    return scale;
}

float LineFit::NarrowestWidth(float width) const {
    const int lineCount = CountLines({width, INFINITY}, 1);
    if (lineCount == 0) return width;
    while (CountLines({width - 1, INFINITY}, 1) == lineCount) --width;
    return width;
}

int LineFit::CountLines(Vector2 space, float scale) const {
    int lineCount = 0;
    float lineWidth = 0, lineHeight = 0;
    for (const Vector2 size : sizes) {
        const float itemWidth = size.x * scale + gap;
        if (itemWidth > space.x) return 0;
        const bool startsLine = lineCount == 0 || lineWidth + itemWidth > space.x;
        if (startsLine) {
            ++lineCount;
            lineWidth = 0;
        }
        lineWidth += itemWidth;
        lineHeight = std::max(lineHeight, size.y * scale);
    }
    const bool fitsHeight = float(lineCount) * lineHeight <= space.y;
    return fitsHeight ? lineCount : 0;
}
