// ParticleFullscreenCameraHelper: makes the camera on its object draw stars and confetti into a texture the
// size of the screen, which a page shows behind or on top of everything else.
//
//     page->Q("Confetti")->Style().backgroundImage = Sprite(helper->GetRenderTexture());
#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"
#include "engine/ui/InlineStyle.h"

#include <optional>

class ParticleFullscreenCameraHelper : public Component {
public:
    // After the device is rotated, pages request a new texture to match the screen's new shape.
    std::shared_ptr<RenderTexture> GetRenderTexture(bool forceNewTexture = false);
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void FitParticles(Vector2 pixels); // moves and scales the particles to suit a texture of this size

    Ref<Object> optionalParticles;
    Vector2 optionalParticlesCameraAnchor; // 0 is the center of the camera's view, and 1 its edge
    Vector2 optionalParticlesOffset;
    float optionalParticlesScaleFactor = 0;        // how much they grow on wide screens; 0 for not at all
    std::optional<Vector3> originalParticlesScale; // before they were first scaled
};
