// Hands do what a person does with fingers, a mouse and keys. In a window the app hears of it by the events
// that the system makes, and the mouse is the only finger.
#pragma once

#include "engine/input/Input.h"

namespace Hands {

void Point(int finger, PointerPhase phase, Vector2 place); // in pixels from the lower left
void TurnWheel(Vector2 place, Vector2 notches);            // to the right and downwards
void Press(const Key& key);
void Type(const std::string& text);

} // namespace Hands
