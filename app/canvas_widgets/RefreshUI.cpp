#include "app/canvas_widgets/RefreshUI.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/motion/Tween.h"

COMPONENT(RefreshUI)

const Messages& RefreshUI::Handlers() const {
    static const Messages all{{"GetUpdateUI", &RefreshUI::GetUpdateUI}};
    return all;
}

void RefreshUI::Fields(Archive& archive) {
    archive("toggleObj", toggleObj);
    archive("fadeObj", fadeObj);
}

void RefreshUI::GetUpdateUI() {
    for (auto& object : toggleObj) object->Get<CanvasRect>()->LayOutNow();
    if (!fadeObj) return;
    Tweens::Stop(*this);
    Tweens::Between(
        PaleAlpha, 1, [this](float now) { fadeObj->alpha = now; }, FadeSeconds)
        .SetOwner(*this);
}
