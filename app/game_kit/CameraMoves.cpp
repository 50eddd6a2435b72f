#include "app/game_kit/CameraMoves.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"

COMPONENT(CameraFollow)
COMPONENT(CameraLeastWidth)
COMPONENT(CameraShake)

void CameraFollow::Fields(Archive& archive) {
    archive("target", target);
    archive("smoothSpeed", smoothSpeed);
}

void CameraFollow::FixedFrame() {
    if (!target) return;
    Vector3 place = GetObject()->Position();
    place.x = Lerp(place.x, target->Position().x, smoothSpeed * float(Clock::FixedStep));
    GetObject()->SetPosition(place);
}

void CameraLeastWidth::Created() {
    halfHeight = GetObject()->Get<Camera>()->halfHeight;
    Fit();
    Screen::Changed.Add(*this, [this] { Fit(); });
}

void CameraLeastWidth::SetWidth(float units) {
    width = units;
    Fit();
}

void CameraLeastWidth::Fit() {
    const auto camera = GetObject()->Get<Camera>();
    camera->halfHeight = std::max(halfHeight, width / camera->Aspect() / 2);
}

void CameraShake::Fields(Archive& archive) {
    archive("cameraTransform", cameraTransform);
    archive("shakeMagnitude", shakeMagnitude);
    archive("dampingSpeed", dampingSpeed);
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
