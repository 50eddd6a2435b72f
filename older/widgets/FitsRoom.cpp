#include "older/widgets/FitsRoom.h"

#include "app/media/LineFit.h"
#include "engine/canvas/CanvasLayout.h"

COMPONENT(FitsRoom)

void FitsRoom::Fields(Archive& archive) { EACH_FIELD(archive, size, minScaleOnOneLine); }

// The parts may not have been laid out yet.
void FitsRoom::Enabled() {
    GetObject()->Get<CanvasRect>()->LayOutNow();
    LateFrame();
}

void FitsRoom::LateFrame() {
    static constexpr Vector2 Margins{120, 40}; // horizontal and vertical
    const Vector2 spacing = GetObject()->Get<CanvasFlow>()->spacing;
    LineFit fit{.minScaleOnOneLine = minScaleOnOneLine};
    for (const Ref<Object>& part : GetObject()->Children())
        if (const auto rect = part->Get<CanvasRect>(); rect && part->IsActiveSelf())
            fit.sizes.push_back((rect->Size() + (fit.sizes.empty() ? Vector2() : spacing)) * size);
    const Vector2 around = CanvasRect::BoundsOf(*GetObject()->Parent()).Size() - Margins;
    if (around == room && fit.sizes == sizes) return;
    room = around;
    sizes = fit.sizes;
    const float scale = fit.ScaleFor(room) * size;
    GetObject()->localScale = {scale, scale, 1};
    GetObject()->Get<CanvasRect>()->SetSize(room / scale);
}
