// ShareOfWay: how much of its way something goes in this frame that always goes the same share of what is
// left. So it slows down as it arrives, on quick and slow screens alike.
//
//     place = Lerp(place, goal, ShareOfWay(4));
#pragma once

#include "engine/base/Clock.h"

#include <cmath>

inline float ShareOfWay(float speed) { return 1 - std::exp(-speed * float(Clock::FrameLength())); }
