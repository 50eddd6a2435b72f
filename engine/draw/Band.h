// The shape of a thick line, such as a crayon stroke. Used to draw lines and splines.
#pragma once

#include "engine/draw/Mesh.h"

#include <span>

class Material;
class Painter;
struct Sprite;

struct BandPoint {
    Vector2 position;
    float halfWidth;
    Color color;
    float along = 0; // position along the band, in pictures: 1.5 is halfway through the second
};

struct BandLook {
    bool roundEnds = false, roundCorners = false; // if false, they're square
    float edgeWidth = 0;                          // of the fade at its sides, usually a pixel
};

Rect BoundsOf(std::span<const BandPoint> band);
// Looking along the band, with y up, the tops of its pictures are on the left.
Mesh MakeBand(std::span<const BandPoint> band, const BandLook& look);
// Draws smooth edges, always a pixel wide: the look's edgeWidth is ignored. A translucent band doesn't show
// through where it overlaps itself. The picture may be empty, and the material null.
void DrawBand(Painter& painter, std::span<const BandPoint> band, BandLook look, const Sprite& picture,
              const Material* material);
