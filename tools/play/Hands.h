// Hands do what a person does with fingers, a mouse and keys. In a window the app hears of it by the events
// that the system makes: finger 0 is the mouse, and the others touch the screen.
#pragma once

#include "engine/draw/Display.h"
#include "engine/input/Input.h"

namespace Hands {

// Places are in pixels from the top left. The app counts from the bottom: this changes one into the other.
inline Vector2 Flipped(Vector2 place) { return {place.x, Display::Size().y - place.y}; }

void Point(int finger, PointerPhase phase, Vector2 place);
void TurnWheel(Vector2 place, Vector2 notches); // to the right and downwards
void Press(const Key& key);
void Type(const std::string& text);

} // namespace Hands
