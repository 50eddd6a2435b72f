#include "older/game_parts/CameraShake.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

COMPONENT(CameraShake)

void CameraShake::Fields(Archive& archive) {
    EACH_FIELD(archive, cameraTransform, shakeMagnitude, dampingSpeed);
}

void CameraShake::Created() {
    Singleton::Created();
    initialPosition = cameraTransform->localPosition;
}

void CameraShake::Frame() {
    if (shakeDuration <= 0) return;
    shakeDuration = std::max(shakeDuration - float(Clock::FrameLength()) * dampingSpeed, 0.f);
    const auto away = [this] { return shakeDuration > 0 ? Random::Range(-1.f, 1.f) * shakeMagnitude : 0; };
    cameraTransform->localPosition = initialPosition + Vector3{away(), away(), 0};
}
