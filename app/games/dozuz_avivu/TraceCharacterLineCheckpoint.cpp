#include "app/games/dozuz_avivu/TraceCharacterLineCheckpoint.h"

COMPONENT(TraceCharacterLineCheckpoint)

using Passing = TraceCharacterLineCheckpoint::Passing;

Passing TraceCharacterLineCheckpoint::PassedBetween(Vector2 from, Vector2 to, float reach) const {
    const Vector2 light = GetObject()->Position().Flat();
    const Vector2 pathDirection = GetObject()->Up();
    const Vector2 lineDirection{pathDirection.y, -pathDirection.x};
    // Distances from the line; negative before it.
    const float fromDistance = (from - light).Dot(pathDirection);
    const float toDistance = (to - light).Dot(pathDirection);
    if ((fromDistance < 0) == (toDistance < 0)) return Passing::None;
    const Vector2 crossing = LerpUnclamped(from, to, fromDistance / (fromDistance - toDistance));
    const float distanceFromLight = std::abs((crossing - light).Dot(lineDirection));
    if (distanceFromLight > reach) return Passing::None;
    return fromDistance < toDistance ? Passing::Forwards : Passing::Backwards;
}

void TraceCharacterLineCheckpoint::ResetLineCheckpoint() { marker->Play("Idle"); }
void TraceCharacterLineCheckpoint::PulseIt() { marker->Play("Pulse"); }
void TraceCharacterLineCheckpoint::HandleDrawnOn() { marker->Play("Drawn on"); }
void TraceCharacterLineCheckpoint::Deactivate() { marker->Play("Inactive"); }
