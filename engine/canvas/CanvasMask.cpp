#include "engine/canvas/CanvasMask.h"

#include "engine/canvas/CanvasImage.h"
#include "engine/draw/Painter.h"

COMPONENT(CanvasMask)

void CanvasMask::Fields(Archive& archive) { EACH_FIELD(archive, showsImage); }

bool CanvasMask::Contains(Vector2 worldPoint) const { return CanvasRect::Contains(*GetObject(), worldPoint); }

void CanvasMask::Compose(WorldOrder& world) {
    const Ref<CanvasImage> image = GetObject()->Get<CanvasImage>();
    const bool hasShape = image && image->IsActive() && (image->sprite || image->round > 0);
    auto pushShape = [=, this](Painter& painter) {
        if (hasShape)
            painter.PushMask([&] { image->DrawShape(painter); });
        else
            painter.PushClip(CanvasRect::PaintedBoundsOf(*GetObject()));
    };
    world.ClipChildren(std::move(pushShape), showsImage);
}
