// Camera movements for games: following somebody sideways, and zooming out in a narrow window.
#pragma once

#include "engine/scene/Script.h"

class CameraFollow : public Script {
public:
    void SetTarget(Ref<Object> newCameraTarget) { target = newCameraTarget; }
    void Fields(Archive& archive) override;

private:
    void FixedFrame() override;

    Ref<Object> target;
    float smoothSpeed = 0.125f; // the fraction of the remaining distance that the camera covers per second
};

// Belongs on a Camera's object. If a narrow window would cut off the sides of the world, the camera zooms out
// until at least this width is visible.
class CameraLeastWidth : public Script {
public:
    void SetWidth(float units);
    void Fields(Archive& archive) override { EACH_FIELD(archive, width); }

private:
    void Created() override;
    // Screen::Changed would be too early for a CameraPicture, which is resized after the screen.
    void Frame() override { Fit(); }
    void Fit();

    float width = 0;
    float minHalfHeight = 0; // half the height that the camera shows in a wide window
};
