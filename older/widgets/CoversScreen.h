// CoversScreen: makes its object's rectangle cover the whole screen, wherever it is on a canvas. If the
// object also has a Canvas with its own order, masks don't affect it, and a high order keeps it in front.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/scene/Script.h"

class CoversScreen : public Script {
    void Enabled() override { Cover(); }
    void LateFrame() override { Cover(); }
    void Cover() const;
};
