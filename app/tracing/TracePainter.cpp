#include "app/tracing/TracePainter.h"

#include "engine/canvas/CanvasImage.h"

COMPONENT(TracePainter)

// On a canvas, the picture is stretched to its rectangle, and the brush treats the rectangle's units as
// pixels.
static bool IsOnCanvas(const Ref<SpriteRenderer>& picture) {
    return dynamic_cast<const CanvasImage*>(picture.Get());
}

Rect TracePainter::PictureBounds() const {
    return IsOnCanvas(TraceObject) ? CanvasRect::BoundsOf(*TraceObject->GetObject())
                                   : TraceObject->sprite.Bounds(TraceObject->size);
}

Vector2 TracePainter::PictureSize() const {
    return IsOnCanvas(TraceObject) ? PictureBounds().Size() : TraceObject->sprite.area.Size();
}

void TracePainter::Fields(Archive& archive) {
    EACH_FIELD(archive, RenderTextureQuality, TraceObject, BrushObject, BrushTexture, BrushScale, BrushShader,
               MaskShader, BrushExtraBounds);
}

void TracePainter::Created() { TraceObject->SetEnabled(false); }

void TracePainter::Activate() {
    TraceObject->SetEnabled(true);
    if (!renderer) Init();
    Clear();
}

void TracePainter::Init() {
    renderer.emplace(PictureSize(), int(RenderTextureQuality), *BrushShader);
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

void TracePainter::SetCanDraw(bool on) {
    canDraw = on;
    if (!on) drawPosition.reset();
}

void TracePainter::SetCanFillByPositions(bool on) {
    canFillByPositions = on;
    if (!on) drawPosition.reset();
}

Vector2 TracePainter::GetDrawPosition(Vector2 position) const {
    const Rect picture = PictureBounds();
    const Vector2 offset = TraceObject->GetObject()->ToLocal(position) - picture.Position();
    return offset / picture.Size() * PictureSize();
}

Vector2 TracePainter::BrushBoundsSize() const {
    if (auto brushRenderer = BrushObject->Get<Renderer>()) return brushRenderer->Bounds().Size();
    const Vector2 pixelsPerUnit = PictureSize() / TraceObject->Bounds().Size();
    return BrushTexture.area.Size() / pixelsPerUnit * BrushObject->Scale().Flat();
}

void TracePainter::LateFrame() {
    if (!renderer) return;
    if (isCleared) renderer->Clear();
    isCleared = false;
    renderer->SetBrush(BrushTexture.texture, BrushScale);
    if (canDraw) PaintBrush();
}

void TracePainter::PaintBrush() {
    const Vector2 position = GetDrawPosition(BrushObject->Position().Flat());
    const Vector2 previous = drawPosition.value_or(position);
    drawPosition = position;
    if (!renderPositionsQueue.empty()) {
        for (auto& line : renderPositionsQueue) renderer->DrawLines(line);
        renderPositionsQueue.clear();
        return; // the lines include the brush's latest movement; a dot for UpdateOnce has to wait
    }
    const bool hasMoved = position != previous;
    const bool shouldPaint = UpdateOnce || (canFillByPositions && hasMoved);
    if (!shouldPaint) return;
    if (hasMoved)
        renderer->DrawLine(previous, position);
    else
        renderer->DrawHole(position); // reveals a dot of the picture
    UpdateOnce = false;
}
