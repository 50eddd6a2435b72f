// How large things can be shown that lie side by side, on as many lines as they need.
#pragma once

#include "engine/base/Maths.h"

#include <vector>

struct LineFit {
    std::vector<Vector2> sizes;
    float gap = 0; // between two of them, however large they are
    // Down to this scale one line is better than somewhat larger things on two; 0 if not.
    float leastOnOneLine = 0;

    float ScaleFor(Vector2 room) const;
    // As narrow as it can be with no more lines, at their own size: so the last line is no orphan.
    float NarrowestWidth(float width) const;

private:
    int Lines(Vector2 room, float scale) const; // 0 if they don't fit, or there are none
};
