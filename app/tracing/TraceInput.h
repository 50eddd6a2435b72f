// TraceInput: lets a finger draw the brush of a letter along its strokes.
//
// The finger takes the brush where it stands, and the brush goes as far along its line as the finger is,
// never ahead of it and never off the line. At the end of a stroke it glides to the next one, where a finger
// takes it anew, be it one that waits there.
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

    Ref<::Camera> Camera; // that shows the letter; the main one if there is none
    Ref<::TracePainter> TracePainter;
    Ref<::GeometryContainer> GeometryContainer;
    Ref<TraceBrushMoverBase> BrushMover; // without one the brush jumps to the next stroke
    Ref<Object> brushObjToRotateOnMove;  // shows which way the line goes
    Move MoveDirection = Move::Forward;
    float ConnectRadius = 0.1f; // so near, a point of the line is reached
    float TurnRadius = 0;       // so near the end of a stroke, or a sharp turn, the finger has done enough
    float breakRange = 3;       // so far away, the finger loses the brush; -1: it never does
    bool UpdateOnDown = false;  // leaves a dot where the finger takes it

    void Activate(); // from the beginning
    void Deactivate();
    void SetBrushPosition(); // where it should be on the line
    void SetProgress(int geometry, int point);
    float GetProgress() const; // from 0 to 1
    bool IsDragging() const { return fingers.Leader() != DragFingers::Nobody; }
    void TurnBrush(Vector2 way);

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

    void Follow(const Touch& touch, bool hasBrushCome);
    bool IsOnBrush(Vector2 place) const;
    void OnDown();
    void OnPress();
    void OnUp();
    void LetGo();

    // --- The way along the line. Each returns whether to look at the next point, too. ---

    bool CheckTracePath(Vector2 target, Vector2& brush);
    bool TryMoveForward(Vector2 target, Vector2& brush);
    bool TryMoveBack(Vector2 target, Vector2& brush);
    bool GoToNextGeometry(Vector2& brush);
    bool GoToPreviousGeometry(Vector2& brush);
    void LiftBrush(int fromGeometry, Vector2 from, Vector2 to);

    const std::vector<GeometryData>& Segments() const { return GeometryContainer->SegmentsData; }
    Ref<Geometry> CurrentGeometry() const { return Segments()[geometryIndex].Object; }
    const Points& CurrentPoints() const { return Segments()[geometryIndex].Points; }
    int LastPointIndex() const { return int(CurrentPoints().size()) - 1; }
    Vector2 CurrentPoint() const { return CurrentPoints()[pointIndex]; }
    Vector2 PreviousPoint() const;
    Vector2 NextPoint() const;
    bool IsAllFiguresFinished() const;
    bool IsAtTurn(Vector2 brush) const;
    bool IsGliding() const { return BrushMover && BrushMover->IsBusy(); }
    Vector2 BrushPosition() const { return TracePainter->BrushObject->Position().Flat(); }
    void PlaceBrush(Vector2 position);

    int geometryIndex = 0, pointIndex = 0; // what the brush has reached
    DragFingers fingers;                   // that came onto the brush
    int lastFinger = DragFingers::Nobody;  // which has drawn a stroke to its end, and has to lift first
    bool isAtNewStroke = false;            // or on its way there
    bool dragStarted = false;              // the finger that leads also moves it
    bool finished = false;
    Move previousDirection = Move::Forward;
    // Where the finger is in the world, and how far beside the brush it took it.
    Vector2 clickPosition, dragOffset;
    Points drawPositions; // where the brush has been in this frame
};
