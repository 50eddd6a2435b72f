// Blurs what the camera on its object sees, as an eye does that looks at something near. The world counts as
// ten units away.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

class Painter;

class DepthOfField : public Component {
public:
    DepthOfField();

    float focusDistance = 10; // sharp from 3 on; the nearer, the more is blurred

    // Draws the picture through the lens.
    void Draw(Painter& painter, const Target& into, const std::function<void(const Target&)>& picture);

    void Fields(Archive& archive) override;

private:
    std::shared_ptr<RenderTexture> texture;
    Material lens;
};
