// Layer: what a Painter has drawn on a page, in as few draw calls as the drawing order allows.
#pragma once

#include "engine/base/Affine.h"
#include "engine/draw/Painter.h"

#include <vector>

// Clips drawing to a box, a shape or a mask. Bounds are in page pixels.
struct Clip {
    Rect bounds;           // whole pixels
    bool hasLayer = false; // everything inside it is in a layer, which the outer clip clips as a whole
    bool isShaped = false; // rounded or rotated
    Rect uncutArea = {};   // the part of the bounds that the shape certainly doesn't cut into
    Affine toLocal = {};   // maps pixels to points from the shape's center
    Vector2 halfSize = {}, pixelsPerPoint = {};
    Corners radii = {};            // corner radii of the surrounding box
    Sides<float> border = {};      // the box's border, which isn't part of the clip
    RenderTexture* mask = nullptr; // covers the bounds as they were when the mask was drawn
    Vector2 maskOrigin = {};       // the mask's top left corner on the page
    bool isHole = false;           // the mask hides what it covers
};

// How quads are drawn. Quads with the same state can share a draw call.
struct DrawState {
    enum Trait {
        Glyphs = 1,
        Painted = 2,    // with a picture, a material or both
        WithEdges = 4,  // with smooth edges
        WithBorder = 8, // with the box's own border
        Clipped = 16,   // by a shape
        Triangles = 32,
        Masked = 64
    };
    static constexpr int WholePage = 0;

    int traits = 0; // any combination of Traits
    const Material* material = nullptr;
    unsigned texture = 0; // the handle of the picture's texture, if any
    int clip = WholePage; // an index in the page's clips

    uint32_t Corners() const { return traits & Triangles ? 3 : 4; }
    bool operator==(const DrawState&) const = default;
};

struct Item {
    Rect bounds;
    uint32_t first, count; // the range of its quads or triangles in the page's Vertices
};

struct Batch {
    DrawState state;
    Rect bounds;
    std::vector<Item> items;
    size_t firstIndex = 0, indexCount = 0; // its range in the index buffer, set by Quads::Upload

    void Add(const Item& item);
    bool Overlaps(const Rect& area) const; // whether any of its items does
};

// A page, or part of one that's drawn separately first so it can fade as a whole or be clipped again.
struct Layer {
    float opacity = 1;
    bool isClipped = false; // clipped as a whole, by the clip around it (see Clip::hasLayer)
    bool isUnion = false;   // its parts don't show through each other
    std::vector<Batch> batches = {};
    Rect area = {};                   // area covered by its items
    RenderTexture* texture = nullptr; // the layer is drawn into it; null for a whole page
    Target target = {};

    void Add(const DrawState& state, const Item& item);
    Batch& FindOrAddBatch(const DrawState& state, const Rect& bounds); // the draw call that a new item joins
    bool CanFadeInParts() const;                                       // false if items may overlap
};
