// FingerGrip: how a finger holds something: it stays where it was taken, also while the view moves, and flies
// on when it is let go.
#pragma once

#include "engine/input/FingerTrail.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Object.h"

class FingerGrip {
public:
    void Take(const WorldPointer& pointer, Vector2 at); // a place on the thing, from its position
    bool IsBy(const WorldPointer& pointer) const { return pointer.id == finger; }
    void Move(const WorldPointer& pointer) { place = pointer.screen; }
    void Carry(Object& thing);         // in each frame
    Vector2 Fling(float atMost) const; // its speed in units a second

private:
    int finger = -1;
    Vector2 place;     // of the finger, in pixels
    FingerTrail trail; // there, since the view may move, too
    Vector2 takenAt;
};
