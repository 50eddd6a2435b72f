// Blurs what its object's camera shows, like an eye focusing on something closer. The blur is the same
// everywhere: all of the world counts as ten units away.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

class Painter;

class DepthOfField : public Component {
public:
    DepthOfField();

    float focusDistance = 10; // the world is sharp at 3 or more, and increasingly blurred below

    // Called by the camera. Draws a picture with the blur applied.
    void Draw(Painter& painter, const Target& into, const std::function<void(const Target&)>& drawPicture);

    void Fields(Archive& archive) override;

private:
    std::shared_ptr<RenderTexture> texture;
    Material lens;
};
