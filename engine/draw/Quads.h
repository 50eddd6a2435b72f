// The vertices of everything a page shows, and how the graphics card draws them.
#pragma once

#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/Layer.h"
#include "engine/draw/Program.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

struct Rgba {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    Rgba() = default;
    Rgba(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    static uint8_t Byte(float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }
};

struct BoxVertex {
    Vector2 position, local, halfSize, pixelsPerPoint; // local: in points from the center
    Corners radii;
    float opacity = 1, level = 0; // level: which mipmap level is read
    Vector2 uv;
    Sides<float> uvArea;
    Sides<float> border;
    Sides<Rgba> borderColor;
    Rgba color, tint;

    bool IsOpaque() const { return color.a == 255 && opacity == 1; } // ignoring its picture
};

struct GlyphVertex {
    Vector2 position;
    Rgba color;
    uint16_t x, y, layer, unused = 0; // position and layer in the GlyphAtlas
};

struct TriangleVertex {
    Vector2 position, uv;
    Sides<float> uvArea;
    Rgba color;
};

// Filled by PaintedPage.
struct Vertices {
    std::vector<BoxVertex> boxes; // four per quad, like glyphs
    std::vector<GlyphVertex> glyphs;
    std::vector<TriangleVertex> triangles; // three per triangle

    void Fade(const DrawState& state, const Item& item, float opacity); // multiplies the item's opacity
};

class Quads {
public:
    Quads();
    ~Quads();
    Quads(const Quads&) = delete;
    Quads& operator=(const Quads&) = delete;

    // Call this before drawing the layers.
    void Upload(const Vertices& vertices, const std::vector<Layer*>& layers);

    // Draws this area of the page so it fills the target.
    void Draw(const Layer& layer, const std::vector<Clip>& clips, const Target& target, const Rect& area);

    GlyphAtlas atlas;
    int drawCalls = 0; // since the program started

private:
    struct VertexArray { // for one kind of vertex
        unsigned handle = 0, buffer = 0;
    };
    const Program& UseProgramFor(const DrawState& state); // also binds its textures
    const VertexArray& ArrayFor(const DrawState& state) const;

    // Keyed by DrawState::traits and the material's shader, and compiled on first use.
    std::map<std::pair<int, std::string>, std::unique_ptr<Program>> programs;
    VertexArray boxes, glyphs, triangles;
    unsigned indexBuffer = 0;
    unsigned white = 0; // texture for materials that paint without a picture
};
