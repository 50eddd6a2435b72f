// DropShadowPositionAdjuster: keeps a shadow straight below its parent, however that turns.
#pragma once

#include "engine/scene/Script.h"

class DropShadowPositionAdjuster : public Script {
    void Created() override;
    void LateFrame() override;

    float distance = 0; // as it was in the beginning
};
