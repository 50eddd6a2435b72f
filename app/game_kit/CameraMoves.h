// Moves for the camera of a game: it follows somebody to the side, steps back in a narrow window, or shakes.
#pragma once

#include "app/base/Singleton.h"

class CameraFollow : public Script {
public:
    void SetTarget(Ref<Object> newCameraTarget) { target = newCameraTarget; }
    void Fields(Archive& archive) override;

private:
    void FixedFrame() override;

    Ref<Object> target;
    float smoothSpeed = 0.125f; // the share of its way that the camera goes in a second
};

// In an upright window, too, the camera beside it shows so much of the world's width.
class CameraLeastWidth : public Script {
public:
    void SetWidth(float units);
    void Fields(Archive& archive) override { archive("width", width); }

private:
    void Created() override;
    void Fit();

    float width = 0;
    float halfHeight = 0; // of the camera, where there is room
};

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
