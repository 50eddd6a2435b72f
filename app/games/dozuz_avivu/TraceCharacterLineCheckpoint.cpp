#include "app/games/dozuz_avivu/TraceCharacterLineCheckpoint.h"

COMPONENT(TraceCharacterLineCheckpoint)

using Passing = TraceCharacterLineCheckpoint::Passing;

Passing TraceCharacterLineCheckpoint::PassedBetween(Vector2 from, Vector2 to, float reach) const {
    const Vector2 here = GetObject()->Position().Flat(), way = GetObject()->Up(), aside{way.y, -way.x};
    const float before = (from - here).Dot(way), after = (to - here).Dot(way);
    if ((before < 0) == (after < 0)) return Passing::None;
    const Vector2 crossing = LerpUnclamped(from, to, before / (before - after));
    if (std::abs((crossing - here).Dot(aside)) > reach) return Passing::None;
    return before < after ? Passing::Forwards : Passing::Backwards;
}

void TraceCharacterLineCheckpoint::ResetLineCheckpoint() { marker->Play("Idle"); }
void TraceCharacterLineCheckpoint::PulseIt() { marker->Play("Pulse"); }
void TraceCharacterLineCheckpoint::HandleDrawnOn() { marker->Play("Drawn on"); }
void TraceCharacterLineCheckpoint::Deactivate() { marker->Play("Inactive"); }
