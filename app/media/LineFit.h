// LineFit: how large items can be side by side, on as many lines as needed.
#pragma once

#include "engine/base/Maths.h"

#include <vector>

struct LineFit {
    std::vector<Vector2> sizes;
    float gap = 0; // between items, not scaled
    // Above this scale, one line is preferred to slightly larger items on several lines; 0 means never.
    float minScaleOnOneLine = 0;

    float ScaleFor(Vector2 space) const;
    // The narrowest width without extra lines at scale 1, so that the last line isn't nearly empty.
    float NarrowestWidth(float width) const;

private:
    int CountLines(Vector2 space, float scale) const; // 0 if they don't fit or there are none
};
