// UIFTUEIntro: a first greeting, with a row of pictures above a footer that slides in. Each picture has a
// text on its lower half.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class UIFTUEIntro : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void LateFrame() override; // keeps pictures square on any screen

    Ref<CanvasGroup> layoutObj;
    Ref<Object> footerObj;
    Ref<CanvasRect> panelObj; // the row of pictures
};
