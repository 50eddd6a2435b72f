// CameraShake: briefly shakes a game's camera.
#pragma once

#include "app/base/Singleton.h"

class CameraShake : public Singleton<CameraShake> {
public:
    void Shake(float seconds) { shakeDuration = seconds; }
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Frame() override;

    Ref<Object> cameraTransform;
    float shakeMagnitude = 0.7f, dampingSpeed = 1;
    float shakeDuration = 0;
    Vector3 initialPosition;
};
