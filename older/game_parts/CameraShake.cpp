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
    Vector3 offset;
    if (shakeDuration > 0)
        offset = Vector3{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), 0} * shakeMagnitude;
    cameraTransform->localPosition = initialPosition + offset;
}
