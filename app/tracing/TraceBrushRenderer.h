// TraceBrushRenderer: stamps a brush onto a picture's mask. The picture only shows where it's been stamped.
// Positions are in picture pixels, from the lower left corner.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

#include <span>

class TraceBrushRenderer {
public:
    // For every pixelsApart pixels of the picture, the mask has one pixel and a line has one stamp.
    TraceBrushRenderer(Vector2 imageSize, int pixelsApart, const Material& brush);

    const std::shared_ptr<RenderTexture>& Mask() const { return mask; }
    // With a scale of 1, each pixel of the texture covers one of the picture.
    void SetBrush(std::shared_ptr<Texture> texture, Vector2 scale);

    void Clear() { FillMask(Color::Clear()); }
    void Fill() { FillMask({1, 0, 0, 1}); }
    void DrawHole(Vector2 center); // a single stamp
    void DrawLine(Vector2 from, Vector2 to) { DrawLines({{from, to}}); }
    void DrawLines(std::span<const Vector2> line); // all at once

private:
    void FillMask(Color color);
    void AddStamp(Vector2 center);
    void DrawStamps();

    const Vector2 imageSize;
    const float pixelsApart;
    const std::shared_ptr<RenderTexture> mask;
    Material brush;
    Vector2 stampSize; // as fractions of the picture
    Mesh mesh;
};
