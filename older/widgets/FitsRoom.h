// FitsRoom: shows what a flow holds as large as the room around it allows, on as many lines as that takes.
//
//     <Object name="Words"><CanvasRect/><CanvasFlow spacing="40 40"/><FitsRoom/>…</Object>
#pragma once

#include "engine/scene/Script.h"

class FitsRoom : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;
    void LateFrame() override;

    float size = 1; // as a rule; they get up to 1.8 times as large where there is room, or much smaller
    float leastOnOneLine = 0.6f; // down to this scale one line is better than larger parts on two

    // The room and the parts for which the flow was last scaled.
    Vector2 room;
    std::vector<Vector2> sizes;
};
