#include "engine/canvas/CanvasShadow.h"

#include "engine/canvas/CanvasImage.h"
#include "engine/draw/Painter.h"

COMPONENT(CanvasShadow)

void CanvasShadow::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, offset);
}

Rect CanvasShadow::OwnBounds() const {
    const Rect image = CanvasRect::PaintedBoundsOf(*GetObject());
    return {image.x + offset.x, image.y - offset.y, image.width, image.height};
}

void CanvasShadow::Draw(Painter& painter) {
    const Ref<CanvasImage> image = GetObject()->Get<CanvasImage>();
    if (!image || !image->IsActive()) return;
    painter.PushMask([&] {
        painter.PushTransform(Affine::Move({offset.x, -offset.y}));
        image->DrawShape(painter);
        painter.PopTransform();
    });
    painter.Draw(Box{.rect = OwnBounds(), .color = color});
    painter.PopMask();
}
