// TraceBrushRenderer: prints a brush into the mask of a picture. Places are pixels of the picture from its
// lower left.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

#include <span>

class TraceBrushRenderer {
public:
    // The mask has a pixel, and lines have a stamp, for every so many pixels of the picture.
    TraceBrushRenderer(Vector2 imageSize, int pixelsApart, const Material& brush);

    const std::shared_ptr<RenderTexture>& Mask() const { return mask; }
    void SetBrush(std::shared_ptr<Texture> texture, Vector2 scale);

    void Clear() { Set(Color::Clear()); }
    void Fill() { Set({1, 0, 0, 1}); }
    void DrawHole(Vector2 place);
    void DrawLine(Vector2 from, Vector2 to) { DrawLines({{from, to}}); }
    void DrawLines(std::span<const Vector2> line); // in one go

private:
    void Set(Color color);
    void AddStamp(Vector2 place);
    void Print();

    const Vector2 imageSize;
    const float pixelsApart;
    const std::shared_ptr<RenderTexture> mask;
    Material brush;
    Vector2 stampSize; // as shares of the picture
    Mesh mesh;
};
