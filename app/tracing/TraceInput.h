// TraceInput: lets a finger drag a letter's brush along its strokes.
//
// The finger picks the brush up where it is. The brush follows it along the line, never ahead of the finger
// and never off the line. At the end of a stroke, the brush glides to the next one, where a finger has to
// pick it up again. A finger already waiting there does so at once.
#pragma once

#include "app/tracing/GeometryContainer.h"
#include "app/tracing/TraceBrushMover.h"
#include "app/tracing/TracePainter.h"
#include "engine/draw/Camera.h"
#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

// In names, a geometry is one of the letter's strokes, and all figures are the whole letter.
class TraceInput : public Script {
public:
    MEMBER_ENUM(Move, Forward, Backward)

    Ref<::Camera> Camera; // shows the letter; the main camera by default
    Ref<::TracePainter> TracePainter;
    Ref<::GeometryContainer> GeometryContainer;
    Ref<TraceBrushMoverBase> BrushMover; // if null, the brush jumps to the next stroke
    Ref<Object> brushObjToRotateOnMove;  // turned to show the direction of the line
    Move MoveDirection = Move::Forward;
    float ConnectRadius = 0.1f; // a point on the line counts as reached within this distance
    float TurnRadius = 0;       // this near a stroke's end or a sharp turn, the brush goes there by itself
    float breakRange = 3;       // at this distance, the finger loses the brush; -1 for never
    bool UpdateOnDown = false;  // leaves a dot where the finger picks up the brush

    void Activate(); // starts from the beginning
    void Deactivate();
    void SetBrushPosition();                   // returns the brush to the last point that it has reached
    void SetProgress(int geometry, int point); // doesn't move the brush
    float GetProgress() const;                 // from 0 to 1
    bool IsDragging() const { return fingers.Leader() != DragFingers::Nobody; }
    void TurnBrush(Vector2 direction);

    Event<> OnBrake;                              // the finger has lost the brush
    Event<Ref<Geometry>> OnGeometrySectionFinish, // the brush has arrived at the next stroke
        OnGeometryStart,                          // a finger has picked up the brush
        OnGeometryFinish,                         // the brush has traced the whole stroke
        OnGeometryCancel,                         // no finger drags the brush anymore
        OnAllGeometryFinish;                      // the whole letter is traced
    Event<float> OnProgress;

    void Fields(Archive& archive) override;

private:
    using Points = std::vector<Vector2>;

    void Created() override;
    void Frame() override;
    void PrepareBrushMover();

    // --- The finger ---

    void UnblockLiftedFinger();
    // A finger picks up the brush when it comes down on it. If the brush has just arrived at a new stroke, a
    // finger that was already there does, too.
    bool CanPickUpBrush(const Touch& touch, bool hasBrushArrived) const;
    void PickUpBrush(const Touch& touch);
    void Follow(const Touch& touch);
    void DrawAlong(const Points& path);
    bool HasBrushLeft(int finger) const; // whether the brush has moved away from this resting finger
    bool IsOnBrush(Vector2 position) const;
    // OnDown and OnPress take the finger's position in the world.
    void OnDown(Vector2 clickPosition);
    void OnPress(Vector2 clickPosition); // called for each movement of a finger that drags the brush
    void OnUp();
    void ReleaseBrush();

    // --- Moving along the line ---
    // Except for LiftBrush, these functions don't move the brush itself. They only find out how far it gets,
    // and finish the strokes on the way. OnPress then takes the brush there. Those with a `position` move it
    // along the line, and return whether it may go further.

    Vector2 FollowPath(Vector2 target);
    bool CheckTracePath(Vector2 target, Vector2& position);
    bool TryMoveForward(Vector2 target, Vector2& position);
    bool TryMoveBack(Vector2 target, Vector2& position);
    bool GoToNextStroke(Vector2& position);
    bool GoToPreviousStroke(Vector2& position);
    void LiftBrush(int fromGeometry, Vector2 from, Vector2 to);

    const std::vector<GeometryData>& Segments() const { return GeometryContainer->SegmentsData; }
    Ref<Geometry> CurrentGeometry() const { return Segments()[geometryIndex].Object; }
    const Points& CurrentPoints() const { return Segments()[geometryIndex].Points; }
    int LastPointIndex() const { return int(CurrentPoints().size()) - 1; }
    Vector2 CurrentPoint() const { return CurrentPoints()[pointIndex]; }
    Vector2 PreviousPoint() const;
    Vector2 NextPoint() const;
    bool IsAllFiguresFinished() const;
    // Whether the target lies beyond the current point, on the side of the given neighbor.
    bool IsPastCurrentPoint(Vector2 target, Vector2 neighbor) const;
    bool IsAtTurn(Vector2 position) const;
    bool IsGliding() const { return BrushMover && BrushMover->IsBusy(); }
    Vector2 ToWorld(Vector2 onScreen) const { return Camera->ScreenToWorld(onScreen).Flat(); }
    Vector2 BrushPosition() const { return TracePainter->BrushObject->Position().Flat(); }
    void PlaceBrush(Vector2 position);

    int geometryIndex = 0, pointIndex = 0;   // the last point that the brush has reached
    DragFingers fingers;                     // the fingers on the brush
    int blockedFinger = DragFingers::Nobody; // has finished a stroke, and must be lifted before the next one
    bool isAtNewStroke = false; // from when the brush leaves for a new stroke until Frame sees it there
    bool dragStarted = false;   // whether the leading finger moves the brush, and hasn't lost it
    bool finished = false;      // whether the whole letter is traced in the current direction
    Move previousDirection = Move::Forward;
    Vector2 dragOffset;   // from the middle of the brush to the finger
    Points drawPositions; // the line that OnPress is painting
};
