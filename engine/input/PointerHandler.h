// PointerHandler: a script that hears of the fingers on its object. DragHandler: one that is dragged.
//
//     class Bell : public Script, public PointerHandler {
//         void PointerClicked(const WorldPointer&) override { Ring(); }
//     };
//
// An object is hit by its own colliders and parts of pages, and those below it; all its handlers hear of it.
// Pages over the world come first, and of the world's things the one that is drawn on top. Around a thing
// that doesn't handle drags another may do so, as a list does that scrolls with its cards: then the card's
// press ends, and no click follows.
#pragma once

#include "engine/base/Vector.h"

struct WorldPointer {
    int id;         // a finger, or the mouse, which is 0
    Vector2 screen; // in pixels from the bottom left
    Vector2 world;  // as the main camera sees it
};

class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    virtual void PointerDown(const WorldPointer&) {}
    virtual void PointerUp(const WorldPointer&) {}      // wherever it is lifted, or taken away
    virtual void PointerClicked(const WorldPointer&) {} // down and up on the same object
    virtual void PointerEntered(const WorldPointer&) {}
    virtual void PointerLeft(const WorldPointer&) {}
};

class DragHandler {
public:
    virtual ~DragHandler() = default;

    // Asked as the finger has moved a little. What says no leaves the drag to the things around it.
    virtual bool TakesDrag(Vector2 /*way*/) const { return true; }

    virtual void DragBegan(const WorldPointer&) {} // it was held down and has moved a little
    virtual void Dragged(const WorldPointer&) {}   // wherever it moves
    virtual void DragEnded(const WorldPointer&) {} // wherever it is lifted, or taken away
};
