// TraceBrushMover: moves the brush from the end of one stroke to the start of the next.
#pragma once

#include "app/tracing/GeometryContainer.h"

class TraceBrushMoverBase : public Script {
public:
    std::function<void()> OnMoveStarted, OnMoveFinished;

    virtual void Init(Ref<Object> brush) { BrushTransform = brush; }
    // The strokes are there for subclasses that need more than the two positions.
    virtual void StartMove(const GeometryData& geometryFrom, Vector2 positionFrom,
                           const GeometryData& geometryTo, Vector2 positionTo);
    virtual void Move() = 0; // TraceInput calls this every frame while the brush is on its way
    bool IsBusy() const { return isBusy; }
    void Stop() { isBusy = MoveStarted = false; } // leaves the brush where it is and notifies nobody

protected:
    Ref<Object> BrushTransform;
    Vector2 From, To;
    bool isBusy = false;      // from StartMove until the brush arrives
    bool MoveStarted = false; // set by the first Move, which also calls OnMoveStarted
};

// Glides to the next stroke, which takes the same time for any distance.
class TraceBrushMover : public TraceBrushMoverBase {
public:
    float Speed = 1; // trips per second

    void StartMove(const GeometryData& geometryFrom, Vector2 positionFrom, const GeometryData& geometryTo,
                   Vector2 positionTo) override;
    void Move() override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, Speed); }

private:
    void PlaceBrush(Vector2 position);
};
