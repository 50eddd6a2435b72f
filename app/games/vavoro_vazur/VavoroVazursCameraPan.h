// VavoroVazursCameraPan: moves the view over a landscape that's wider than the screen. A finger can pan it,
// even a little past the ends, and it moves by itself when a letter is carried to one side.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/scene/Script.h"

class Camera;
class LetterCharacter;

class VavoroVazursCameraPan : public Script {
public:
    Event<bool> OnCameraPanToTargetComplete;
    void SetPanToTarget(Ref<Object> lookatObj); // pans to the object and stays there

    // Returns the next position of something following a target that has moved since the last frame.
    static float SmoothApproach(float pastPosition, float pastTargetPosition, float targetPosition,
                                float speed, float deltaTime);

    void Fields(Archive& archive) override;

private:
    // Lengths are in world units.
    static constexpr float PanSpeed = 1.27f;     // per unit that the finger moves
    static constexpr float EdgePanVelocity = 15; // per second, while a letter is carried near the edge
    static constexpr float EdgeTolerance = 2.2f; // this close to the edge, a carried letter moves the view
    static constexpr float EdgeOverdrag = 3;     // how far the view can be pulled past the ends
    static constexpr float CameraFollowFingerSpeed = 14;

    void Started() override;
    void Frame() override;
    void LateFrame() override;

    void FollowGameState();
    void FollowFingers();
    void PanAtEdge();
    void PanToTarget();
    void KeepInside(float overdrag);
    float NextX(float x, float seconds); // the camera's next position; also updates its velocity
    float HalfWidth() const;             // of the view

    float leftBoundary = 0, rightBoundary = 0;           // the ends of the landscape
    Ref<Object> leftScreenBoundary, rightScreenBoundary; // at the edges of the view

    Ref<Camera> camera;
    Ref<LetterCharacter> carried;
    Ref<Object> panToTgt;
    bool allowCameraMovement = true, fingerOnScreen = false;
    DragFingers fingers; // on the landscape
    float panTarget = 0;
    float lastX = 0, beforeLastX = 0; // the camera's last two positions
    float fingerDragVel = 0;
};
