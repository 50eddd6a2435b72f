// SafeAreaFitter: hangs its rectangle into the safe area, which is clear of notches, round corners and system
// bars. It follows when the device is turned.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class SafeAreaFitter : public Script {
public:
    static CanvasRect::Anchors SafeAnchors(); // of a rectangle that fills the safe area of the screen

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Fit();

    bool ignoreLeft = false, ignoreRight = false, ignoreTop = false, ignoreBottom = false;
};
