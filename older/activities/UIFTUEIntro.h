// UIFTUEIntro: a first greeting: pictures in a row, each with a text on its lower half, above a footer that
// slides in.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class UIFTUEIntro : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void LateFrame() override; // pictures are square, however wide the screen is

    Ref<CanvasGroup> layoutObj;
    Ref<Object> footerObj;
    Ref<CanvasRect> panelObj; // the row
};
