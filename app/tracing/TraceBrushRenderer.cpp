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

void TraceBrushRenderer::Set(Color color) { mask->AsTarget().Fill(color); }

void TraceBrushRenderer::DrawHole(Vector2 place) {
    AddStamp(place);
    Print();
}

// However slow the finger is, each step leaves at least one stamp.
void TraceBrushRenderer::DrawLines(std::span<const Vector2> line) {
    for (size_t i = 1; i < line.size(); ++i) {
        const Vector2 from = line[i - 1], way = line[i] - from;
        if (way == Vector2{}) continue;
        const int count = std::max(int(way.Length() / pixelsApart), 1);
        for (int stamp = 0; stamp < count; ++stamp) AddStamp(from + way * (float(stamp) / float(count)));
    }
    Print();
}

void TraceBrushRenderer::AddStamp(Vector2 place) {
    const Vector2 low = place / imageSize - stampSize / 2, high = low + stampSize;
    mesh.AddQuad({{{{low.x, high.y}, {0, 0}}, {high, {1, 0}}, {{high.x, low.y}, {1, 1}}, {low, {0, 1}}}});
}

void TraceBrushRenderer::Print() {
    if (!mesh.vertices.empty()) Stamp(mesh, &brush, *mask);
    mesh.Clear();
}
