#include "app/qvui/ParticleFullscreenCameraHelper.h"

#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"

COMPONENT(ParticleFullscreenCameraHelper)

void ParticleFullscreenCameraHelper::Created() {
    if (optionalParticles) originalParticlesScale = optionalParticles->localScale;
    GetRenderTexture();
}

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
    const float growth = (1 - pixels.y / pixels.x) * optionalParticlesScaleFactor;
    optionalParticles->localScale = originalParticlesScale + Vector3{growth, growth, 0};
}

void ParticleFullscreenCameraHelper::Fields(Archive& archive) {
    archive("optionalParticles", optionalParticles);
    archive("optionalParticlesCameraAnchor", optionalParticlesCameraAnchor);
    archive("optionalParticlesOffset", optionalParticlesOffset);
    archive("optionalParticlesScaleFactor", optionalParticlesScaleFactor);
}
