// The shape of a line that is as wide as a crayon: what lines and splines are painted with.
#pragma once

#include "engine/draw/Mesh.h"

#include <span>

class Material;
class Painter;
struct Sprite;

struct BandPoint {
    Vector2 place;
    float halfWidth;
    Color color;
    float along = 0; // in pictures, which repeat: 1.5 is the middle of the second one
};

struct BandLook {
    bool roundEnds = false, roundCorners = false; // or square
    float edge = 0;                               // over which its sides fade: as long as a pixel
};

Rect BoundsOf(std::span<const BandPoint> band);
// For somebody who walks along it, with y upwards, the tops of its pictures are on the left.
Mesh MakeBand(std::span<const BandPoint> band, const BandLook& look);
// With smooth edges, and so that it does not show through itself.
void DrawBand(Painter& painter, std::span<const BandPoint> band, BandLook look, const Sprite& picture,
              const Material* material);
