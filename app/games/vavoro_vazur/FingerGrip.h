// FingerGrip: how a finger holds something: it stays where it was touched, also while the view moves, and
// flies on when it is let go. A drag begins only once the finger has moved a little: the thing, which may
// have walked or fallen meanwhile, catches up then.
#pragma once

#include "engine/input/FingerTrail.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Object.h"

#include <map>

class FingerGrip {
public:
    void Touch(const Object& thing, const WorldPointer& pointer); // as the finger comes down
    void Take(const WorldPointer& pointer);                       // as its drag begins
    bool IsBy(const WorldPointer& pointer) const { return pointer.id == finger; }
    void Move(const WorldPointer& pointer) { place = pointer.screen; }
    void Carry(Object& thing);         // in each frame
    Vector2 Fling(float atMost) const; // its speed in units a second

private:
    std::map<int, Vector2> touchedAt; // by fingers, from the thing's position
    int finger = -1;
    Vector2 place;     // of the finger, in pixels
    FingerTrail trail; // there, since the view may move, too
};
