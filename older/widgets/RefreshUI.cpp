#include "older/widgets/RefreshUI.h"

#include "engine/canvas/CanvasRect.h"
#include "older/widgets/UIFades.h"

COMPONENT(RefreshUI)

const Messages& RefreshUI::Handlers() const {
    static const Messages all{{"GetUpdateUI", &RefreshUI::GetUpdateUI}};
    return all;
}

void RefreshUI::Fields(Archive& archive) { EACH_FIELD(archive, toggleObj, fadeObj); }

void RefreshUI::GetUpdateUI() {
    for (auto& object : toggleObj) object->Get<CanvasRect>()->LayOutNow();
    if (!fadeObj) return;
    fadeObj->alpha = PaleAlpha;
    UIFades::Fade(fadeObj, 1, FadeSeconds);
}
