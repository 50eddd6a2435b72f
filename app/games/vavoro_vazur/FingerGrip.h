// FingerGrip: lets fingers hold an object by the spot they touched, even while the view moves, and throw it
// by letting go. A drag starts only once a finger has moved a little; if the object has walked or fallen by
// then, it catches up.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/input/FingerTrail.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Object.h"

class FingerGrip {
public:
    void Touch(const Object& object, const WorldPointer& pointer); // call this when a finger comes down
    void BeginDrag(const WorldPointer& pointer);                   // call this when its drag begins
    void Move(const WorldPointer& pointer);
    bool LetGo(const WorldPointer& pointer); // returns whether it was the last finger
    void LetGo() { fingers.Clear(); }
    void Carry(Object& object);                  // call this every frame
    Vector2 ThrowVelocity(float maxSpeed) const; // in units per second

private:
    void Lead(const WorldPointer& pointer);

    std::map<int, Vector2> touchOffsets; // where each finger touched the object, relative to its position
    DragFingers fingers;
    Vector2 leaderOffset;   // where the leading finger touched the object
    Vector2 leaderPosition; // in pixels
    FingerTrail trail;      // in pixels, since the view may be moving too
};
