#include "app/games/dozuz_avivu/TraceCharacterLineCheckpoint.h"

COMPONENT(TraceCharacterLineCheckpoint)

using Passing = TraceCharacterLineCheckpoint::Passing;

Passing TraceCharacterLineCheckpoint::PassedBetween(Vector2 from, Vector2 to, float reach) const {
    const Vector2 center = GetObject()->Position().Flat();
    const Vector2 pathDirection = GetObject()->Up();
    const Vector2 lineDirection{pathDirection.y, -pathDirection.x};
    // How far both points are past the line; negative before it.
    const float fromDistance = (from - center).Dot(pathDirection);
    const float toDistance = (to - center).Dot(pathDirection);
    if ((fromDistance < 0) == (toDistance < 0)) return Passing::None;
    const Vector2 crossing = LerpUnclamped(from, to, fromDistance / (fromDistance - toDistance));
    const float distanceFromCenter = std::abs((crossing - center).Dot(lineDirection));
    if (distanceFromCenter > reach) return Passing::None;
    return fromDistance < toDistance ? Passing::Forwards : Passing::Backwards;
}

void TraceCharacterLineCheckpoint::ResetLineCheckpoint() { marker->Play("Idle"); }
void TraceCharacterLineCheckpoint::PulseIt() { marker->Play("Pulse"); }
void TraceCharacterLineCheckpoint::HandleDrawnOn() { marker->Play("Drawn on"); }
void TraceCharacterLineCheckpoint::Deactivate() { marker->Play("Inactive"); }
