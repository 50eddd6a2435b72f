// FitsRoom: scales the contents of a flow to fill the available space, on as many lines as necessary.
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

    float normalScale = 1;          // LineFit enlarges or shrinks the parts, starting from this scale
    float minScaleOnOneLine = 0.6f; // above this, one line is better than slightly larger parts on several

    // The available space and the parts' sizes when the flow was last scaled.
    Vector2 availableSize;
    std::vector<Vector2> partSizes;
};
