// Cuts a polygon into pieces without hollows, of which physics can make solid things.
#pragma once

#include "engine/base/Vector.h"

#include <vector>

// Each has at most eight corners. What is thinner than a hair is left out.
std::vector<std::vector<Vector2>> ConvexPieces(std::vector<Vector2> corners);
