#include "app/qvui/ParticleFullscreenCameraHelper.h"

#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"

#include <algorithm>

COMPONENT(ParticleFullscreenCameraHelper)

void ParticleFullscreenCameraHelper::Created() { GetRenderTexture(); }

std::shared_ptr<RenderTexture> ParticleFullscreenCameraHelper::GetRenderTexture(bool forceNewTexture) {
    auto& target = GetObject()->Get<Camera>()->target;
    if (target && !forceNewTexture) return target;
    const Vector2 pixels = Screen::Size();
    target = std::make_shared<RenderTexture>(int(pixels.x), int(pixels.y));
    if (optionalParticles) Fit(pixels);
    return target;
}

void ParticleFullscreenCameraHelper::Fit(Vector2 pixels) {
    const float halfHeight = GetObject()->Get<Camera>()->halfHeight;
    const Vector2 corner{halfHeight * pixels.x / pixels.y, halfHeight};
    optionalParticles->localPosition = corner * optionalParticlesCameraAnchor + optionalParticlesOffset;
    if (!originalParticlesScale) originalParticlesScale = optionalParticles->localScale;
    const Vector3 original = *originalParticlesScale;
    // Positive in landscape, 0 on a square screen, and negative in portrait.
    const float growth = (1 - pixels.y / pixels.x) * optionalParticlesScaleFactor;
    constexpr float Smallest = 0.1f; // of the original size, even on very narrow screens
    optionalParticles->localScale = {std::max(original.x + growth, original.x * Smallest),
                                     std::max(original.y + growth, original.y * Smallest), original.z};
}

void ParticleFullscreenCameraHelper::Fields(Archive& archive) {
    EACH_FIELD(archive, optionalParticles, optionalParticlesCameraAnchor, optionalParticlesOffset,
               optionalParticlesScaleFactor);
}
