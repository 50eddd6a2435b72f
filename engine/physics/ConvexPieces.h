// Splits a polygon into convex pieces, as physics requires.
#pragma once

#include "engine/base/Vector.h"

#include <vector>

// Each has at most eight corners. Very thin slivers are left out.
std::vector<std::vector<Vector2>> ConvexPieces(std::vector<Vector2> corners);
