// CoversScreen: keeps its object's rectangle over all of the screen, wherever on a canvas it hangs. A Canvas
// with an order of its own on the same object lifts it over everything else, and out of all masks.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/scene/Script.h"

class CoversScreen : public Script {
    void Enabled() override { Cover(); }
    void LateFrame() override { Cover(); }
    void Cover() const;
};
