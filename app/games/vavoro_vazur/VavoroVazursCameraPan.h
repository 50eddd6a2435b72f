// VavoroVazursCameraPan: moves the view over a landscape that's wider than the screen. A finger can pan it,
// even a little past the ends, and it moves by itself when a letter is carried to one side.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/scene/Script.h"

class Camera;
class LetterCharacter;
struct Touch;

class VavoroVazursCameraPan : public Script {
public:
    Event<bool> OnCameraPanToTargetComplete;    // always passes true
    void SetPanToTarget(Ref<Object> lookatObj); // pans to the object, then lets the child pan again

    // Returns the next position of something that follows a moving target. deltaTime is the time since both
    // were at their past positions, and must be greater than 0.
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
    bool StartsPanning(const Touch& touch) const;
    void PanAtEdge();
    void PanToTarget();
    void KeepTargetInside(float overdrag); // overdrag: how far the view may go past the landscape's ends
    float NextX(float x, float seconds);   // returns the camera's next position, and updates fingerDragVel
    void MoveScreenBoundaries(float cameraX);
    float HalfWidth() const; // of the view

    float leftBoundary = 0, rightBoundary = 0;           // the ends of the landscape
    Ref<Object> leftScreenBoundary, rightScreenBoundary; // at the edges of the view

    Ref<Camera> camera;
    Ref<LetterCharacter> carriedLetter;
    Ref<Object> panToTgt; // the object from SetPanToTarget, until the camera has arrived there
    bool allowCameraMovement = true, fingerOnScreen = false;
    DragFingers fingers;     // on the landscape
    float panTarget = 0;     // the x position that the camera moves to
    float fingerDragVel = 0; // the camera's speed, with which it glides on after a drag
    // The camera's x position before and after its last step.
    float xBeforeLastStep = 0, xAfterLastStep = 0;
};
