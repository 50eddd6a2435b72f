#include "app/tracing/TraceBrushMover.h"

#include "app/tracing/TraceInput.h"
#include "engine/base/Clock.h"
#include "engine/base/Maths.h"

COMPONENT(TraceBrushMover)

void TraceBrushMoverBase::StartMove(const GeometryData&, Vector2 positionFrom, const GeometryData&,
                                    Vector2 positionTo) {
    From = positionFrom;
    To = positionTo;
    isBusy = true;
}

void TraceBrushMover::StartMove(const GeometryData& geometryFrom, Vector2 positionFrom,
                                const GeometryData& geometryTo, Vector2 positionTo) {
    TraceBrushMoverBase::StartMove(geometryFrom, positionFrom, geometryTo, positionTo);
    PlaceBrush(From);
}

void TraceBrushMover::Move() {
    if (!MoveStarted) {
        MoveStarted = true;
        if (OnMoveStarted) OnMoveStarted();
    }
    const Vector2 path = To - From;
    if (auto input = GetObject()->Get<TraceInput>()) input->TurnBrush(path);
    const float shareOfPath = float(Clock::FrameLength()) * Speed; // Speed is in trips per second
    const Vector2 step = path * shareOfPath;
    const Vector2 position = BrushTransform->Position().Flat() + step;
    if ((position - From).Length() < path.Length()) return PlaceBrush(position);
    PlaceBrush(To);
    Stop();
    if (OnMoveFinished) OnMoveFinished();
}

void TraceBrushMover::PlaceBrush(Vector2 position) {
    BrushTransform->SetPosition({position, BrushTransform->Position().z});
}
