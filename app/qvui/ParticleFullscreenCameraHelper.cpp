#include "app/qvui/ParticleFullscreenCameraHelper.h"

#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"

#include <algorithm>

COMPONENT(ParticleFullscreenCameraHelper)

void ParticleFullscreenCameraHelper::Created() { GetRenderTexture(); }

std::shared_ptr<RenderTexture> ParticleFullscreenCameraHelper::GetRenderTexture(bool forceNewTexture) {
    const auto camera = GetObject()->Get<Camera>();
    if (camera->target && !forceNewTexture) return camera->target;
    const Vector2 pixels = Screen::Size();
    camera->target = std::make_shared<RenderTexture>(int(pixels.x), int(pixels.y));
    if (optionalParticles) FitParticles(pixels);
    return camera->target;
}

void ParticleFullscreenCameraHelper::FitParticles(Vector2 pixels) {
    const float halfHeight = GetObject()->Get<Camera>()->halfHeight;
    const Vector2 corner{halfHeight * pixels.x / pixels.y, halfHeight};
    optionalParticles->localPosition = corner * optionalParticlesCameraAnchor + optionalParticlesOffset;
    if (!originalParticlesScale) originalParticlesScale = optionalParticles->localScale;
    const Vector3 original = *originalParticlesScale;
    // The wider the screen, the larger the particles. On a square screen, they keep their size.
    const float addedScale = (1 - pixels.y / pixels.x) * optionalParticlesScaleFactor;
    constexpr float Smallest = 0.1f; // of the original size, even on very narrow screens
    optionalParticles->localScale = {std::max(original.x + addedScale, original.x * Smallest),
                                     std::max(original.y + addedScale, original.y * Smallest), original.z};
}

void ParticleFullscreenCameraHelper::Fields(Archive& archive) {
    EACH_FIELD(archive, optionalParticles, optionalParticlesCameraAnchor, optionalParticlesOffset,
               optionalParticlesScaleFactor);
}
