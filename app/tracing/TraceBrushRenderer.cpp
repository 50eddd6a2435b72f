#include "app/tracing/TraceBrushRenderer.h"

#include "engine/draw/Stamp.h"

TraceBrushRenderer::TraceBrushRenderer(Vector2 size, int apart, const Material& brushMaterial)
    : imageSize(size), pixelsApart(float(apart)),
      mask(std::make_shared<RenderTexture>(int(size.x) / apart, int(size.y) / apart,
                                           RenderTexture::Format::Mask)),
      brush(brushMaterial) {}

void TraceBrushRenderer::SetBrush(std::shared_ptr<Texture> texture, Vector2 scale) {
    stampSize = texture->Size() * scale / imageSize;
    brush.Set("picture", std::move(texture));
}

void TraceBrushRenderer::FillMask(Color color) { mask->AsTarget().Fill(color); }

void TraceBrushRenderer::DrawHole(Vector2 center) {
    AddStamp(center);
    DrawStamps();
}

// However slow the finger is, each step leaves at least one stamp.
void TraceBrushRenderer::DrawLines(std::span<const Vector2> line) {
    for (size_t i = 1; i < line.size(); ++i) {
        const Vector2 from = line[i - 1], step = line[i] - from;
        if (step == Vector2{}) continue;
        const int count = std::max(int(step.Length() / pixelsApart), 1);
        for (int stamp = 0; stamp < count; ++stamp) AddStamp(from + step * (float(stamp) / float(count)));
    }
    DrawStamps();
}

void TraceBrushRenderer::AddStamp(Vector2 center) {
    const Vector2 low = center / imageSize - stampSize / 2;
    const Vector2 high = low + stampSize;
    const Mesh::Vertex topLeft{{low.x, high.y}, {0, 0}}, topRight{high, {1, 0}};
    const Mesh::Vertex bottomLeft{low, {0, 1}}, bottomRight{{high.x, low.y}, {1, 1}};
    mesh.AddQuad({topLeft, topRight, bottomRight, bottomLeft});
}

void TraceBrushRenderer::DrawStamps() {
    if (!mesh.vertices.empty()) Stamp(mesh, &brush, *mask);
    mesh.Clear();
}
