// Layer: what a Painter has drawn on a page, in as few draw calls as the drawing order allows.
#pragma once

#include "engine/base/Affine.h"
#include "engine/draw/Painter.h"

#include <vector>

// Clips drawing to a box, a shape or a mask. Bounds are in page pixels.
struct Clip {
    Rect bounds;           // whole pixels
    bool hasLayer = false; // its contents have their own layer
    bool isShaped = false; // rounded or rotated
    Rect uncutArea = {};   // the shape doesn't cut into it
    Affine toLocal = {};   // maps pixels to points from the shape's center
    Vector2 halfSize = {}, pixelsPerPoint = {};
    Corners radii = {};            // corner radii of the surrounding box
    Sides<float> border = {};      // between that box and the clip
    RenderTexture* mask = nullptr; // covers the bounds as they were when the mask was drawn
    Vector2 maskOrigin = {};
    bool isHole = false; // the mask hides what it covers
};

// How quads are drawn. Quads with the same state can share a draw call.
struct DrawState {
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
    int clip = 0; // an index; 0 is the whole page

    uint32_t Corners() const { return traits & Triangles ? 3 : 4; }
    bool operator==(const DrawState&) const = default;
};

struct Item {
    Rect bounds;
    uint32_t first, count; // the range of its quads or triangles
};

struct Batch {
    DrawState state;
    Rect bounds;
    std::vector<Item> items;
    size_t firstIndex = 0, indexCount = 0; // its range in the index buffer

    void Add(const Item& item);
    bool Overlaps(const Rect& area) const; // whether any of its items does
};

// A page, or part of one that's drawn separately first so it can fade as a whole or be clipped again.
struct Layer {
    float opacity = 1;
    bool isClipped = false; // clipped as a whole, in addition to its parts' own clips
    bool isUnion = false;   // its parts don't show through each other
    std::vector<Batch> batches = {};
    Rect area = {};                   // area covered by its items
    RenderTexture* texture = nullptr; // null for a whole page
    Target target = {};

    void Add(const DrawState& state, const Item& item);
    Batch& FindOrAddBatch(const DrawState& state, const Rect& bounds); // the draw call that a new item joins
    bool IsSparse() const; // whether nothing overlaps, so each item can fade separately
};
