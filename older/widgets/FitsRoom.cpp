#include "older/widgets/FitsRoom.h"

#include "app/media/LineFit.h"
#include "engine/canvas/CanvasLayout.h"

COMPONENT(FitsRoom)

void FitsRoom::Fields(Archive& archive) {
    archive("size", normalScale);
    EACH_FIELD(archive, minScaleOnOneLine);
}

void FitsRoom::Enabled() {
    GetObject()->Get<CanvasRect>()->LayOutNow(); // the parts may not have their sizes yet
    LateFrame();
}

// Scales this object so that its parts fill the parent, whenever the parent's size or the parts have changed.
void FitsRoom::LateFrame() {
    static constexpr Vector2 Margins{120, 40}; // horizontal and vertical
    const Vector2 spacing = GetObject()->Get<CanvasFlow>()->spacing;
    LineFit fit{.minScaleOnOneLine = minScaleOnOneLine};
    for (const Ref<Object>& part : GetObject()->Children()) {
        const auto rect = part->Get<CanvasRect>();
        if (!rect || !part->IsActiveSelf()) continue;
        const bool isFirst = fit.sizes.empty();
        const Vector2 sizeWithSpacing = isFirst ? rect->Size() : rect->Size() + spacing;
        fit.sizes.push_back(sizeWithSpacing * normalScale);
    }
    const Vector2 newAvailableSize = CanvasRect::BoundsOf(*GetObject()->Parent()).Size() - Margins;
    if (newAvailableSize == availableSize && fit.sizes == partSizes) return;
    availableSize = newAvailableSize;
    partSizes = fit.sizes;
    const float scale = fit.ScaleFor(availableSize) * normalScale;
    GetObject()->localScale = {scale, scale, 1};
    GetObject()->Get<CanvasRect>()->SetSize(availableSize / scale);
}
