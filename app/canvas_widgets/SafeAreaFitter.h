// SafeAreaFitter: fits its rectangle to the safe area, which is clear of notches, round corners and system
// bars, and refits it when the device is rotated.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class SafeAreaFitter : public Script {
public:
    static CanvasRect::Anchors SafeAnchors(); // for a rectangle that fills the screen's safe area

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Fit();

    bool ignoreLeft = false, ignoreRight = false, ignoreTop = false, ignoreBottom = false;
};
