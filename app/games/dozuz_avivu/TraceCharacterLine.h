// TraceCharacterLine: a stroke of a letter: a path with checkpoints, along which a finger drags the ship.
//
// The ship draws wherever the finger goes, as long as it stays near the path. A finger that strays, goes back
// or takes a shortcut has to start again from the last checkpoint.
#pragma once

#include "app/games/dozuz_avivu/TraceCharacterLineCheckpoint.h"
#include "engine/draw/LineRenderer.h"
#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

class TraceCharacter;
class TraceCursor;

class TraceCharacterLine : public Script {
public:
    void Initialize(Ref<TraceCharacter> letter, Ref<TraceCursor> ship, Color color);
    using Script::Initialize;
    // Makes this the stroke to draw: lights run along it, and the ship waits at its start. lineNumber is the
    // stroke's index in its letter.
    void ActivateLine(int lineNumber);
    void DeactivateLine();
    // Takes the ship and the drawn line back to the last checkpoint. Does nothing if nobody is drawing.
    void CheckResetLineToLastCheckpoint();
    bool IsLineComplete() const { return checkpointNum == checkpoints.size(); }

    const std::vector<Ref<TraceCharacterLineCheckpoint>>& Checkpoints() const { return checkpoints; }
    Vector2 GetCheckpointPos(size_t index) const;
    Vector2 GetDirection(size_t index) const { return checkpoints.at(index)->GetObject()->Up(); }

    void Fields(Archive& archive) override;

private:
    // In world units: the minimum spacing of the drawn line's points, and how far a tapping finger may slip.
    static constexpr float LineStep = 0.1f, TapSlip = 0.2f;

    void Frame() override;
    void CountDownToHint();
    void Follow(const Touch& touch);
    void Draw(const Touch& touch);
    void GrabIfOnShip(const Touch& touch);
    void Grab(const Touch& touch, Vector2 fromFingerToShip);
    void StartDrawing();
    void LetGo();
    void DrawTo(Vector2 point);
    void PassCheckpoints(Vector2 from, Vector2 to);
    void ReachNextCheckpoint(); // completes the stroke if it's the last one
    void HandleMistake();       // the finger has strayed or taken a shortcut
    bool IsNearPath(Vector2 point) const;
    bool IsDot() const { return checkpoints.size() == 1; }
    float ReachInWorld() const { return reach * GetObject()->Scale().x; }
    Routine PulseCheckpoints(double firstPause);

    float reach = 0.8f;      // how far the ship may stray from the path, in letter units
    double showHintTime = 4; // seconds without drawing before the first hint appears
    Ref<TraceCharacter> owner;
    Ref<TraceCursor> cursor;
    Ref<LineRenderer> lineRenderer;
    std::vector<Ref<TraceCharacterLineCheckpoint>> checkpoints;

    bool isActive = false;
    size_t checkpointNum = 0;          // the index of the next checkpoint to reach
    DragFingers fingers;               // the fingers on the ship
    bool isDrawing = false;            // whether the leading finger has moved
    Vector2 gripOffset;                // from the leading finger to the ship; shrinks as the finger moves
    size_t pointsAtLastCheckpoint = 0; // of the drawn line, which is cut back to there after a mistake
    double showHintTimer = 0;          // seconds left until the next hint
    TaskHandle pulsing;
};
