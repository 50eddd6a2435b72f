// ParticleFullscreenCameraHelper: lets the camera on its object draw stars and confetti into a picture as
// large as the screen, which a page shows behind or over all that it holds.
//
//     page->Q("Confetti")->Style().backgroundImage = Sprite(helper->GetRenderTexture());
#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"
#include "engine/ui/InlineStyle.h"

#include <optional>

class ParticleFullscreenCameraHelper : public Component {
public:
    // After a turn of the device a page asks for a new one, in the screen's new shape.
    std::shared_ptr<RenderTexture> GetRenderTexture(bool forceNewTexture = false);
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Fit(Vector2 pixels); // the particles into the picture

    Ref<Object> optionalParticles;
    Vector2 optionalParticlesCameraAnchor; // where they are: 1 is the edge of what the camera sees
    Vector2 optionalParticlesOffset;
    float optionalParticlesScaleFactor = 0;        // how much they grow with the width
    std::optional<Vector3> originalParticlesScale; // before they were first fitted
};
