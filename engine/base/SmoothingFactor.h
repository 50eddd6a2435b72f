// SmoothingFactor: the fraction of the remaining distance to cover in this frame, so that movement slows down
// as it arrives, at any frame rate. After 1 / speed seconds, 63% of the distance is covered.
//
//     position = Lerp(position, goal, SmoothingFactor(4));
#pragma once

#include "engine/base/Clock.h"

#include <cmath>

inline float SmoothingFactor(float speed) { return 1 - std::exp(-speed * float(Clock::FrameLength())); }
