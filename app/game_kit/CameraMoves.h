// Moves for the camera of a game: it follows somebody to the side, or steps back in a narrow window.
#pragma once

#include "engine/scene/Script.h"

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
    void Fields(Archive& archive) override { EACH_FIELD(archive, width); }

private:
    void Created() override;
    void Frame() override { Fit(); } // the picture that a camera draws into follows the screen a little later
    void Fit();

    float width = 0;
    float halfHeight = 0; // of the camera, where there is room
};
