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
    void SetBrushPosition(); // to its proper place on the line
    void SetProgress(int geometry, int point);
    float GetProgress() const; // from 0 to 1
    bool IsDragging() const { return fingers.Leader() != DragFingers::Nobody; }
    void TurnBrush(Vector2 direction);

    Event<> OnBrake;                              // the finger has lost the brush
    Event<Ref<Geometry>> OnGeometrySectionFinish, // the brush has arrived at the next stroke
        OnGeometryStart, OnGeometryFinish, OnGeometryCancel, OnAllGeometryFinish;
    Event<float> OnProgress;

    void Fields(Archive& archive) override;

private:
    using Points = std::vector<Vector2>;

    void Created() override;
    void Frame() override;

    // --- The finger ---

    void Follow(const Touch& touch, bool hasBrushArrived); // at a new stroke, since the last frame
    void PickUpBrush(const Touch& touch);
    bool HasBrushLeft(int finger) const; // moved away from where it rests
    bool IsOnBrush(Vector2 position) const;
    void OnDown();
    void OnPress();
    void OnUp();
    void ReleaseBrush();

    // --- Moving along the line ---
    // The functions that return a bool move newPosition towards the target, at most to the next point, and
    // return whether to go on from there. OnPress then moves the brush.

    bool CheckTracePath(Vector2 target, Vector2& newPosition);
    bool TryMoveForward(Vector2 target, Vector2& newPosition);
    bool TryMoveBack(Vector2 target, Vector2& newPosition);
    bool GoToNextGeometry(Vector2& newPosition);
    bool GoToPreviousGeometry(Vector2& newPosition);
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
    bool IsAtTurn(Vector2 position) const; // within TurnRadius of a stroke's end or a sharp turn
    bool IsGliding() const { return BrushMover && BrushMover->IsBusy(); }
    Vector2 BrushPosition() const { return TracePainter->BrushObject->Position().Flat(); }
    void PlaceBrush(Vector2 position);

    int geometryIndex = 0, pointIndex = 0;   // what the brush has reached
    DragFingers fingers;                     // those on the brush
    int blockedFinger = DragFingers::Nobody; // finished a stroke, and must be lifted before starting another
    bool isAtNewStroke = false;              // the brush is there or on its way
    bool dragStarted = false;                // the leading finger also moves the brush
    bool finished = false;
    Move previousDirection = Move::Forward;
    // The finger's position in the world, and its offset from the middle of the brush.
    Vector2 clickPosition, dragOffset;
    Points drawPositions; // the brush's positions in this frame
};
