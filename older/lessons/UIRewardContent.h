// UIRewardContent: the parts of a gift that a rewards page fills in.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

class UIRewardContent : public Component {
public:
    Ref<CanvasImage> ImageA, ImageB, ImageC;
    Ref<CanvasText> TextA;

    void Fields(Archive& archive) override;
};
