// Layer: what a Painter has drawn on a page, sorted into as few draw calls as the order allows.
#pragma once

#include "engine/base/Affine.h"
#include "engine/draw/Painter.h"

#include <vector>

// Where things are seen. Bounds are in pixels of the page.
struct Clip {
    Rect bounds;           // whole pixels
    bool hasLayer = false; // for what lies inside
    bool shaped = false;   // round or turned
    Rect clear = {};       // where a shape takes nothing away
    Affine toLocal = {};   // from pixels to points from the shape's centre
    Vector2 halfSize = {}, pixelsPerPoint = {};
    Corners radii = {};            // of the box around it
    Sides<float> border = {};      // between the two
    RenderTexture* mask = nullptr; // covers the bounds as they were when it was drawn
    Vector2 maskOrigin = {};
    bool isHole = false; // the mask takes away what it covers
};

// How quads are drawn. Those that are drawn alike can share a draw call.
struct Way {
    enum Trait {
        Glyphs = 1,
        WithPicture = 2,
        WithEdges = 4,
        WithBorder = 8,
        Clipped = 16,
        Triangles = 32,
        Masked = 64
    };

    int traits = 0;
    const Material* material = nullptr;
    unsigned texture = 0;
    int clip = 0; // an index; the first is the whole page

    uint32_t Corners() const { return traits & Triangles ? 3 : 4; }
    bool operator==(const Way&) const = default;
};

struct Item {
    Rect bounds;
    uint32_t first, count; // of its quads, or of its triangles
};

struct Batch {
    Way way;
    Rect bounds;
    std::vector<Item> items;
    size_t firstIndex = 0, indices = 0; // on the graphics card

    void Add(const Item& item);
};

// A page, or a part of one that is drawn by itself first, to fade as a whole or be clipped once more.
struct Layer {
    float opacity = 1;
    bool isClipped = false; // as a whole, once more than its parts
    bool isUnion = false;   // whose parts don't show through one another
    std::vector<Batch> batches = {};
    Rect area = {};                   // that is drawn on
    RenderTexture* texture = nullptr; // for a part
    Target target = {};

    void Add(const Way& way, const Item& item);
    bool IsSparse() const; // whether each thing lies by itself, so that it can fade by itself too
};
