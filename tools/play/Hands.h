// Hands: simulates fingers, a mouse and a keyboard. In a window, the app gets the same events as from the
// system: finger 0 is the mouse, and the others touch the screen. Without a window, there are no events from
// the system, so the app's Input gets them directly.
#pragma once

#include "engine/draw/Display.h"
#include "engine/input/Input.h"

namespace Hands {

// Positions here are in pixels from the top left, but the app counts from the bottom. Converts either way.
inline Vector2 Flipped(Vector2 position) { return {position.x, Display::Size().y - position.y}; }

void Point(int finger, PointerPhase phase, Vector2 position);
void TurnWheel(Vector2 position, Vector2 notches); // to the right and down
void Press(const Key& key);
void Type(const std::string& text);

} // namespace Hands
