#include "app/tracing/TracePainter.h"

COMPONENT(TracePainter)

void TracePainter::Fields(Archive& archive) {
    static const FieldNames names("RenderTextureQuality, TraceObject, BrushObject, BrushTexture, BrushScale, "
                                  "BrushShader, MaskShader, BrushExtraBounds");
    archive.Each(names, RenderTextureQuality, TraceObject, BrushObject, BrushTexture, BrushScale, BrushShader,
                 MaskShader, BrushExtraBounds);
}

void TracePainter::Created() { TraceObject->SetEnabled(false); }

void TracePainter::Activate() {
    TraceObject->SetEnabled(true);
    if (!renderer) Init();
    Clear();
}

void TracePainter::Init() {
    renderer.emplace(TraceObject->sprite.area.Size(), int(RenderTextureQuality), *BrushShader);
    TraceObject->material = MaskShader;
    MaskShader->Set("_MaskTexture", renderer->Mask());
}

void TracePainter::Fill() {
    if (!renderer) return;
    isCleared = false;
    renderer->Fill();
}

void TracePainter::AddToRenderQueue(const std::vector<Vector2>& positions) {
    if (!renderer || positions.size() < 2) return;
    auto& line = renderPositionsQueue.emplace_back();
    for (Vector2 position : positions) line.push_back(GetDrawPosition(position));
}

void TracePainter::SetCanDraw(bool can) {
    canDraw = can;
    if (!can) drawPosition.reset();
}

void TracePainter::SetCanFillByPositions(bool can) {
    canFillByPositions = can;
    if (!can) drawPosition.reset();
}

Vector2 TracePainter::GetDrawPosition(Vector2 position) const {
    const Sprite& picture = TraceObject->sprite;
    const Vector2 size = picture.Bounds(TraceObject->size).Size();
    return (TraceObject->GetObject()->ToLocal(position) / size + Vector2{0.5f, 0.5f}) * picture.area.Size();
}

Vector2 TracePainter::BrushBoundsSize() const {
    if (auto look = BrushObject->Get<Renderer>()) return look->Bounds().Size();
    const Vector2 pixelsPerUnit = TraceObject->sprite.area.Size() / TraceObject->Bounds().Size();
    return BrushTexture.area.Size() / pixelsPerUnit * BrushObject->Scale().Flat();
}

void TracePainter::LateFrame() {
    if (!renderer) return;
    if (std::exchange(isCleared, false)) renderer->Clear();
    renderer->SetBrush(BrushTexture.texture, BrushScale);
    if (canDraw) PaintBrush();
}

void TracePainter::PaintBrush() {
    const Vector2 place = GetDrawPosition(BrushObject->Position().Flat());
    const Vector2 before = std::exchange(drawPosition, place).value_or(place);
    if (!renderPositionsQueue.empty()) {
        for (auto& line : renderPositionsQueue) renderer->DrawLines(line);
        renderPositionsQueue.clear();
    } else if (UpdateOnce || (canFillByPositions && place != before)) {
        place == before ? renderer->DrawHole(place) : renderer->DrawLine(before, place);
        UpdateOnce = false;
    }
}
