// FingerGrip: how fingers hold something: it stays where it was touched, also while the view moves, and flies
// on when it is let go. A drag begins only once a finger has moved a little: the thing, which may have walked
// or fallen meanwhile, catches up then.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/input/FingerTrail.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Object.h"

class FingerGrip {
public:
    void Touch(const Object& thing, const WorldPointer& pointer); // as a finger comes down
    void Take(const WorldPointer& pointer);                       // as its drag begins
    void Move(const WorldPointer& pointer);
    bool LetGo(const WorldPointer& pointer); // tells whether it was the last one
    void LetGo() { fingers.Clear(); }
    void Carry(Object& thing);         // in each frame
    Vector2 Fling(float atMost) const; // its speed in units a second

private:
    void Lead(const WorldPointer& pointer);

    std::map<int, Vector2> touchedAt; // by fingers, from the thing's position
    DragFingers fingers;
    Vector2 held;      // where the one that leads has touched it, from its position
    Vector2 place;     // of that finger, in pixels
    FingerTrail trail; // there, since the view may move, too
};
