// VavoroVazursCameraPan: moves the view over a landscape that is wider than the screen: with a finger, which
// can pull it a little past the ends, and by itself towards the side to which a letter is carried.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/scene/Script.h"

class Camera;
class LetterCharacter;

class VavoroVazursCameraPan : public Script {
public:
    Event<bool> OnCameraPanToTargetComplete;
    void SetPanToTarget(Ref<Object> lookatObj); // pans to the object, and rests there

    // The way of something that follows a target which has moved since the last frame.
    static float SmoothApproach(float pastPosition, float pastTargetPosition, float targetPosition,
                                float speed, float deltaTime);

    void Fields(Archive& archive) override;

private:
    // Lengths are units of the world.
    static constexpr float PanSpeed = 1.27f;     // for each unit that the finger moves
    static constexpr float EdgePanVelocity = 15; // a second, while a letter is carried to the side
    static constexpr float EdgeTolerance = 2.2f; // so close to the side a carried letter moves the view
    static constexpr float EdgeOverdrag = 3;     // past the ends
    static constexpr float CameraFollowFingerSpeed = 14;

    void Started() override;
    void Frame() override;
    void LateFrame() override;

    void FollowGameState();
    void FollowFingers();
    void PanAtEdge();
    void PanToTarget();
    void KeepInside(float overdrag);
    float HalfWidth() const; // of the view

    float leftBoundary = 0, rightBoundary = 0;           // of the world
    Ref<Object> leftScreenBoundary, rightScreenBoundary; // at the sides of the view

    Ref<Camera> camera;
    Ref<LetterCharacter> carried;
    Ref<Object> panToTgt;
    bool allowCameraMovement = true, fingerOnScreen = false;
    DragFingers fingers; // on the landscape
    float panTarget = 0;
    float lastX = 0, beforeLastX = 0; // of the camera
    float fingerDragVel = 0;
};
