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

// Stands on the object of a Camera. In a narrow window, which would cut off both sides of the world, the
// camera shows more of its height, so that this much of its width stays in the picture.
class CameraLeastWidth : public Script {
public:
    void SetWidth(float units);
    void Fields(Archive& archive) override { EACH_FIELD(archive, width); }

private:
    void Created() override;
    void Frame() override { Fit(); } // the picture that a camera draws into follows the screen a little later
    void Fit();

    float width = 0;
    float halfHeight = 0; // of what the camera shows in a wide window
};
