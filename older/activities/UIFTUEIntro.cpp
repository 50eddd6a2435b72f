#include "older/activities/UIFTUEIntro.h"

#include "engine/motion/ObjectTweens.h"
#include "older/widgets/UIFades.h"

COMPONENT(UIFTUEIntro)

void UIFTUEIntro::Fields(Archive& archive) { EACH_FIELD(archive, layoutObj, footerObj, panelObj); }

void UIFTUEIntro::Started() {
    const Ref<CanvasRect> footer = footerObj->Get<CanvasRect>();
    Tweens::Between(
        -footer->Size().y, 0, [footer](float value) { footer->SetAnchoredPosition({0, value}); }, 0.5)
        .SetEase(Ease::InCirc)
        .SetDelay(0.5)
        .SetOwner(*footer);
    layoutObj->alpha = 0;
    UIFades::Fade(layoutObj, 1, 1);
}

void UIFTUEIntro::LateFrame() { panelObj->SetHeight(panelObj->Size().x / 3); }
